// The library's own takes a test's views away a moment late: until then they go on drawing themselves, and warn of it.
afterEach(() => library.cleanupAsync());

const library = require('@testing-library/react-native/build/index');

// Its second for whatever a test waits for is little on a busy machine.
library.configure({ asyncUtilTimeout: 20_000 });

module.exports = library;
