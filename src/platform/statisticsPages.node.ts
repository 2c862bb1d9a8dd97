import { join } from 'node:path';
import type { StatisticsPage } from './statisticsPages';

const FOLDERS = { boards: 'statisticslib', design: 'statisticslib2' };

export const openStatisticsPage = async (name: StatisticsPage): Promise<string> =>
  `file://${join(__dirname, '../../pages/dist', FOLDERS[name], 'index.html')}`;
