/*
 * Runs the downloader against a server on which the middle page fails, then reads the pages back
 * from the store.
 */
import { storage } from '@/core/storage';
import { sharedServer } from '../../server/testServer';
import { ProjectInfoDownloader } from './ProjectInfoDownloader';

const server = sharedServer();

it('keeps every page of a tenant for later, but for one that failed', async () => {
  const pathOf = (page: number) => `/pmbasic/projects/available?sort=createTime,desc&page=${page}`;
  const page = (id: number) => ({ content: [{ id, name: `${id}` }], totalPages: 3 });
  // Page 0 has to succeed, because its `totalPages` sets how far the loop goes.
  await server.control('faults', [
    { path: pathOf(0), body: page(1) },
    { path: pathOf(1), status: 500 },
    { path: pathOf(2), body: page(3) },
  ]);
  storage.saveLoginToken(await server.signIn('supervisor'), 7);
  const downloader = new ProjectInfoDownloader();
  await downloader.downloadProjectInfo(9001);
  // Page 3 lies beyond the total of 3, so it is never fetched and reads as null.
  const pages = await Promise.all([0, 1, 2, 3].map(number => downloader.getProjectList(9001, number)));
  expect(pages.map(answer => answer?.data.content[0].id)).toEqual([1, undefined, 3, undefined]);
});
