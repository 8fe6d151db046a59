/** Jest runs files as scripts, which can't import others on the way: the app's own require them. */
module.exports = ({ template }) => {
  const load = template.expression("Promise.resolve().then(() => require(SOURCE))", {
    placeholderPattern: /^SOURCE$/,
  });
  return {
    visitor: {
      Import({ parentPath }, { filename }) {
        if (filename.includes("node_modules")) return;
        parentPath.replaceWith(load({ SOURCE: parentPath.node.arguments[0] }));
      },
    },
  };
};
