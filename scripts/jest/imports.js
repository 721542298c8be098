/** Jest cannot load code later by itself: `import('x')` becomes a promise of `require('x')`. */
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
