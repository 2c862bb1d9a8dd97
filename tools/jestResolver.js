const { existsSync } = require('node:fs');
const { join } = require('node:path');

const platform = join(__dirname, '../src/platform/');

// Tests run the app on Node: real tables, files and requests stand behind the platform layer, no phone's.
module.exports = (request, options) => {
  const path = options.defaultResolver(request, options);
  if (!path.startsWith(platform)) return path;
  const name = path.replace(/(\.node|\.native|\.ios|\.android)?\.tsx?$/, '');
  return [`${name}.node.ts`, `${name}.node.tsx`, `${name}.ts`, `${name}.tsx`].find(existsSync) ?? path;
};
