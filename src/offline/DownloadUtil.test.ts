/*
 * Starts three downloads of one document at once and checks that their transfers take turns. A
 * wrapper around files.download counts those running and keeps the peak.
 */
import { files } from '@/platform/files';
import { sharedServer } from '../../server/testServer';
import { DownloadUtil } from './DownloadUtil';
import { freshProject } from './testDevice';

const server = sharedServer();
freshProject();

it('never lets two transfers write into one file', async () => {
  // Kept before the spy is set, or the wrapper would call itself.
  const start = files.download;
  let [running, most] = [0, 0];
  jest.spyOn(files, 'download').mockImplementation(options => {
    running += 1;
    most = Math.max(most, running);
    const download = start(options);
    const finish = () => {
      running -= 1;
    };
    // Counts down after a failure too.
    download.promise.then(finish, finish);
    return download;
  });
  const download = () => DownloadUtil.download(`${server.address}/app/sysinfo`, 7, 'a.json');
  const [{ path }] = await Promise.all([download(), download(), download()]);
  expect([most, await files.readText(path)]).toEqual([1, expect.stringContaining('sysValue')]);
});
