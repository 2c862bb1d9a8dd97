/*
 * Serves the viewer page straight from the build output, by its address or as a copy.
 */
import { cp } from 'node:fs/promises';
import { join } from 'node:path';

const PAGE = join(__dirname, '../../pages/dist/bimlib/index.html');

export const openViewerPage = async (): Promise<string> => `file://${PAGE}`;

export const copyViewerPage = (folder: string): Promise<void> => cp(PAGE, `${folder}/index.html`);
