import { cp } from 'node:fs/promises';
import { join } from 'node:path';

export const copyViewerPage = (folder: string): Promise<void> =>
  cp(join(__dirname, '../../pages/bimlib'), folder, { recursive: true });
