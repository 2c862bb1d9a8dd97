/*
 * Serves the routes that create, rename, move, copy and delete entries of one version, and those
 * that look up paths and signed addresses. A change runs in one transaction: it opens the tree
 * with the privilege for the action, then checks the rights to the entries it touches. Move, copy
 * and delete are each prepared as a Step, which a single route calls once and a batch route hands
 * to runBatch.
 */
import { signAddress } from '../objects';
import type { Stored } from '../records';
import { Refusal, refuse } from '../refuse';
import { type Call, type Router, requireFields } from '../routing';
import { openTree, requireDelete, requireEdit, requireWrite } from './access';
import type { DocEntry, DocumentTree, Id } from './DocumentTree';
import { describe } from './describe';
import { requireName } from './names';

export const FILES = '/tolvex/doc/containers/:container/files';

/** At once. Two folders that are copied into each other grow twice as large each time. */
const MOST_COPIES = 1000;

/**
 * One change to one entry. It throws a Refusal where the change is not allowed; what it returns is
 * ignored.
 */
type Step = (entry: Stored<DocEntry>) => unknown;

const summary = ({ fileId, name, folder, parentId }: DocEntry) => ({ fileId, name, folder, parentId });

/** Each file on its own: what cannot be done is listed, the rest is done. */
export const runBatch = (fileIds: Id[], find: (fileId: Id) => Stored<DocEntry>, step: Step) => {
  const answer = { success: [] as object[], failure: [] as object[] };
  for (const fileId of fileIds) {
    // Declared outside the try so that the catch can tell the two failures apart: after a failed
    // lookup only the id is known, after a failed step the name and folder too.
    let entry: Stored<DocEntry> | undefined;
    try {
      entry = find(fileId);
      step(entry);
      answer.success.push(summary(entry));
    } catch (error) {
      // A Refusal concerns one file and is listed; any other error ends the whole batch.
      if (!(error instanceof Refusal)) throw error;
      answer.failure.push({ ...(entry ? summary(entry) : { fileId }), message: error.message });
    }
  }
  return answer;
};

const createFolder = (call: Call) => {
  const { query, caller } = call;
  const tree = openTree(call, 'create');
  const folder = tree.add({
    name: requireName(query.get('fileName')),
    parentId: tree.findFolder(query.get('parentId')).fileId,
    folder: true,
    creatorId: caller.id,
    creatorName: caller.name,
    createTime: Date.now(),
  });
  return describe(tree, folder, caller);
};

/**
 * The target is looked up once, while the step is prepared, so a wrong target fails the whole
 * request instead of being listed for each file.
 */
const mover = (call: Call, tree: DocumentTree, targetId: Id | null): Step => {
  const target = tree.findFolder(targetId);
  return entry => {
    // A move takes the entry out of its old folder, so it needs the right to delete it, while the
    // route asks only for create.
    requireDelete(call.caller, tree, entry);
    tree.move(entry, target);
  };
};

const copier = ({ caller }: Call, tree: DocumentTree, targetId: Id | null): Step => {
  const target = tree.findFolder(targetId);
  const owner = { creatorId: caller.id, creatorName: caller.name, createTime: Date.now() };
  // Shared by all calls of the step, so the limit holds for the batch as a whole. After 600
  // entries, a folder with 399 descendants makes 1000 and passes; one with 400 makes 1001 and is
  // refused. Refused entries stay in the sum, so once it is past the limit each later one is
  // refused too.
  let copied = 0;
  return entry => {
    copied += 1 + tree.descendants(entry.fileId).length;
    if (copied > MOST_COPIES) refuse(400, `一次最多复制${MOST_COPIES}个文件`);
    // A file of the same name in the target may belong to somebody else, so the right to edit it
    // is checked. In the file's own folder the namesake would be the file itself, and the check is
    // left out.
    if (!entry.folder && entry.parentId !== target.fileId)
      requireWrite(caller, tree, target.fileId, entry.name);
    tree.copy(entry, target, owner);
  };
};

const remover = (call: Call, tree: DocumentTree, purge: boolean): Step => {
  return entry => {
    requireDelete(call.caller, tree, entry);
    if (purge) tree.purge(entry);
    else tree.trash(entry);
  };
};

/**
 * An id that is repeated is kept once, so a batch does not copy the same file twice.
 */
export const fileIdsOf = ({ body }: Call): Id[] => {
  requireFields(body, 'fileIds');
  return Array.isArray(body.fileIds) ? [...new Set(body.fileIds)] : refuse(400, '缺少参数：fileIds');
};

const addChangeRoutes = ({ records, post, delete: remove }: Router) => {
  // Opening the tree and checking rights happen inside the transaction too, together with the
  // change that relies on them.
  const change = (handler: (call: Call) => unknown) => (call: Call) =>
    records.inTransaction(() => handler(call));
  post(FILES, change(createFolder));
  post(
    `${FILES}/rename`,
    change(call => {
      const tree = openTree(call, 'update');
      const entry = tree.find(call.query.get('fileId'));
      requireEdit(call.caller, tree, entry);
      return describe(tree, tree.rename(entry, requireName(call.query.get('targetName'))), call.caller);
    }),
  );
  // Both put entries into the target folder, hence create; what a move takes away is checked by
  // its step.
  for (const [name, prepare, privilege] of [
    ['move', mover, 'create'],
    ['copy', copier, 'create'],
  ] as const) {
    post(
      `${FILES}/${name}`,
      change(call => {
        const tree = openTree(call, privilege);
        prepare(call, tree, call.query.get('targetParentId'))(tree.find(call.query.get('fileId')));
      }),
    );
    post(
      `${FILES}/${name}/batch`,
      change(call => {
        const tree = openTree(call, privilege);
        return runBatch(fileIdsOf(call), id => tree.find(id), prepare(call, tree, call.body.targetParentId));
      }),
    );
  }
  remove(
    FILES,
    change(call => {
      const tree = openTree(call, 'delete');
      remover(call, tree, call.query.get('purge') === 'true')(tree.find(call.query.get('fileId')));
    }),
  );
  remove(
    `${FILES}/batch`,
    change(call => {
      const tree = openTree(call, 'delete');
      return runBatch(fileIdsOf(call), id => tree.find(id), remover(call, tree, !!call.body.purge));
    }),
  );
};

/** The newest revision, or the one of an index. */
export const findRevision = (entry: DocEntry, versionIndex?: string | null) => {
  // The index comes as text from a query and is compared as a number. Without one the last
  // revision is taken, and an entry that has no revisions gets the 404.
  const wanted = versionIndex
    ? entry.revisions.find(revision => revision.versionIndex === Number(versionIndex))
    : entry.revisions.at(-1);
  return wanted ?? refuse(404, '文件不存在或已被删除');
};

/** What is done to single files and folders of a version. */
export const fileRoutes = (router: Router): void => {
  const { get } = router;
  get(`${FILES}/meta/path`, call => {
    const tree = openTree(call);
    return { fileNamePath: tree.pathOf(tree.find(call.query.get('fileId'))) };
  });
  get(`${FILES}/extProperties`, call => {
    const tree = openTree(call);
    const { fileId, filePath } = Object.fromEntries(call.query);
    // A fileId wins where both are given.
    return { fileId: (fileId ? tree.find(fileId) : tree.findByPath(filePath ?? '')).fileId };
  });
  get(`${FILES}/signedURL`, call => {
    const entry = openTree(call, 'download').find(call.query.get('fileId'));
    return { signedURL: signAddress(call.request, findRevision(entry).object, entry.name) };
  });
  addChangeRoutes(router);
};
