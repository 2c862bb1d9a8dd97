/** Jest gives its modules no way to load others later on. */
module.exports = ({ template }) => ({
  visitor: {
    CallExpression(path) {
      if (!path.get('callee').isImport()) return;
      const [module] = path.node.arguments;
      path.replaceWith(
        template.expression('Promise.resolve().then(() => require(MODULE))')({ MODULE: module }),
      );
    },
  },
});
