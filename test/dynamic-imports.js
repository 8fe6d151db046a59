/** Babel plugin: the app's dynamic imports become `require`, since jest runs files as scripts. */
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
