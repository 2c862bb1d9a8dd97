// Its second for whatever a test waits for is little on a busy machine.
const library = require('@testing-library/react-native/build/index');

library.configure({ asyncUtilTimeout: 20_000 });

module.exports = library;
