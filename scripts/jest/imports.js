/**
 * Turns `import('x')` into a promise of `require('x')`, as Jest does not support dynamic imports.
 */
module.exports = ({ template }) => {
  const later = template.expression('Promise.resolve().then(() => require(%%module%%))')
  return {
    visitor: {
      CallExpression(path) {
        if (path.node.callee.type !== 'Import') return
        path.replaceWith(later({ module: path.node.arguments[0] }))
      },
    },
  }
}
