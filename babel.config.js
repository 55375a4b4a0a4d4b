const { dirname, relative } = require('node:path');

const SHARED = `${__dirname}/platform/moduleHelpers`;

/**
 * Every file of the router carries its own copies of TypeScript's helpers, and each copies all of React for itself:
 * a twelfth of the work until the first screen in a browser. Here they come from one place.
 */
function sharedHelpers({ template }) {
  const shared = template.expression('require(%%file%%).%%name%%');
  return {
    visitor: {
      VariableDeclarator(path, { filename }) {
        const { name } = path.node.id;
        if (!filename.includes('/node_modules/expo-router/build/')) return;
        if (name === '__createBinding' || name === '__setModuleDefault') path.remove();
        if (name !== '__importStar' && name !== '__importDefault' && name !== '__exportStar') return;
        const file = { type: 'StringLiteral', value: relative(dirname(filename), SHARED) };
        path.get('init').replaceWith(shared({ file, name }));
        path.skip();
      },
    },
  };
}

module.exports = (api) => ({
  // A part or hook that the React Compiler can't take ends the build, and says why.
  presets: [['babel-preset-expo', { 'react-compiler': { panicThreshold: 'all_errors' } }]],
  plugins: api.caller((caller) => caller?.platform) === 'web' ? [sharedHelpers] : [],
});
