/**
 * Turns `import('x')` into a promise of `require('x')`, as Jest does not support dynamic imports.
 */
module.exports = ({ template }) => {
  const requireLater = template.expression('Promise.resolve().then(() => require(%%module%%))')
  return {
    visitor: {
      CallExpression(path) {
        if (path.node.callee.type !== 'Import') return
        path.replaceWith(requireLater({ module: path.node.arguments[0] }))
      },
    },
  }
}
