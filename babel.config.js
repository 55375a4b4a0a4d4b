const { dirname, relative } = require('node:path');

const SHARED = `${__dirname}/platform/moduleHelpers`;

/**
 * Each file of Expo Router contains its own copy of TypeScript's module helpers, and each of these makes its
 * own copy of all of React. In a browser, that is a twelfth of the work before the first screen. This plugin
 * makes the files share one set of helpers.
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
  // If the React Compiler can't compile a component or hook, the build fails and says why.
  presets: [['babel-preset-expo', { 'react-compiler': { panicThreshold: 'all_errors' } }]],
  plugins: api.caller((caller) => caller?.platform) === 'web' ? [sharedHelpers] : [],
});
