/** Hands a file to an app that the user chooses; a browser keeps it among its downloads. */
export { openFile as shareFile } from './openFile';
