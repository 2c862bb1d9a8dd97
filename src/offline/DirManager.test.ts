/*
 * Checks the folder and file names that DirManager works out, that clearing stays within one
 * project, and that ImageDownloader keeps to the project it started in. The tests share one
 * DirManager and switch projects with enterProject, so the same call can lead to another folder
 * afterwards.
 */
import { storage } from '@/core/storage';
import { files } from '@/platform/files';
import { DirManager } from './DirManager';
import { ImageDownloader } from './ImageDownloader';
import { enterProject, freshProject } from './testDevice';

/**
 * Made without a path of its own, so it follows each switch of user or project.
 */
const folders = new DirManager();

freshProject();
beforeEach(() => folders.makeDirs());

// Outer blanks go and slashes, backslashes become "_", while dots, quotes and other scripts stay.
// Even ".." ends up inside a longer, ordinary name.
it.each([
  [' user1 ', 'user1_1001_42'],
  ['a/../../b', 'a_.._.._b_1001_42'],
  ['..', '.._1001_42'],
  ['C:\\x', 'C:_x_1001_42'],
  ["o'neil 张", "o'neil 张_1001_42"],
])('gives the user "%s" a folder of his own', async (username, name) => {
  storage.saveLoginToken('', username);
  enterProject({ username });
  expect(folders.getProjectPath()).toBe(`${files.cacheRoot}/${name}`);
  await folders.makeDirs();
  const made = (await files.list(files.cacheRoot)).map(entry => entry.name);
  expect(made).toEqual(expect.arrayContaining([name, '.nomedia']));
});

// These paths are worked out while the tests are being collected, before any beforeEach, so only
// the last part is compared. The extension starts at the last dot: "./../evil" leaves "./evil",
// and its slash turns into "_". A name without a dot is appended whole.
it.each([
  ['42.pdf', folders.getDocumentPathById(42, 'plan.final.pdf')],
  ['42_3001_2.pdf', folders.getDocumentPathById(42, 'plan.pdf', { containerId: 3001, versionIndex: 2 })],
  ['42README', folders.getDocumentPathById(42, 'README')],
  ['42', folders.getDocumentPathById(42)],
  ['42._evil', folders.getDocumentPathById(42, './../evil')],
  ['img_7.png', folders.getImagePathById(7)],
  ['img_3_7.png', folders.getImagePathById(7, 3)],
  ['7_.png', folders.getOriginImagePathById(7)],
  ['model_7_3_2.png', folders.getModelImagePath(7, 3, 2)],
  ['markup_3_9.png', folders.getMarkupImagePath(3, 9)],
  ['docmodel_7_3.png', folders.getDocModelThumbnailUrl(3, 7, 'LARGE')],
  ['docmodel_7_3_2_LARGE.png', folders.getDocModelThumbnailUrl(3, 7, 'LARGE', 2)],
])('names a file %s', (name, path) => {
  expect(path.split('/').at(-1)).toBe(name);
});

it('empties only the folder of the current project', async () => {
  await files.writeText(folders.getImagePathById(1), 'mine');
  enterProject({ projectId: 43 });
  await files.writeText(folders.getImagePathById(1), 'theirs');
  await folders.clear();
  expect(await folders.exist(folders.getImagePathById(1))).toBe(false);
  // The marker is back because clear makes the folders anew after deleting them.
  expect(await folders.exist(`${folders.getImagePath()}/.nomedia`)).toBe(true);
  enterProject();
  expect(await files.readText(folders.getImagePathById(1))).toBe('mine');
});

it('fetches the pictures that are missing, past a failed one, into the project of the start', async () => {
  // The text after the comma becomes the file's content, so a fetched picture holds its own id.
  const source = (fileId: string, type: string) => ({ fileId, url: `data:${type},${fileId}` });
  await files.writeText(folders.getImagePathById('kept'), 'from earlier');
  // Fixed as strings before the switch, so they still point into the first project below.
  const paths = ['kept', 'broken', 'new'].map(id => folders.getImagePathById(id));
  const download = new ImageDownloader().download([
    source('kept', 'image/png'),
    source('broken', 'text/html'),
    source('new', 'image/png'),
  ]);
  // Switches while the download is still under way; the downloader took its folder when it was
  // made.
  enterProject({ projectId: 43 });
  await download;
  expect(await files.readText(paths[0])).toBe('from earlier');
  expect(await files.exists(paths[1])).toBe(false);
  expect(await files.readText(paths[2])).toBe('new');
  // The current project is 43 by now, so the path is turned back to 42. The full listing also
  // shows that the failed picture left no file behind.
  expect(
    (await files.list(folders.getProjectPath().replace(/43$/, '42/img'))).map(({ name }) => name).sort(),
  ).toEqual(['.nomedia', 'img_kept.png', 'img_new.png']);
});
