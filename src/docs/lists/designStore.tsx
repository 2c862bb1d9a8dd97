/*
 * Sets how the folders of the design store behave. Rights pass through features.docOptionRight
 * first, then `without` switches off those the store never grants, and more of them once the
 * version is released. The docType decides between rows and tiles and picks the view for an empty
 * folder.
 */
import type { DocPrivileges } from '@/api/documents';
import { features } from '@/core/features';
import { DOCTYPE_DOC } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { NoDataView } from '@/ui/states/NoDataView';
import { NoFilesView } from '@/ui/states/NoFilesView';
import type { DocFolder } from './DocFolder';
import type { DocStore } from './DocStore';
import { transferEntry } from './projectStore';

/**
 * Leaves its input alone: { rename: true, delete: true } without 'delete' gives { rename: true,
 * delete: false }. A right that was missing is added as false.
 */
const without = (rights: DocPrivileges, ...taken: string[]): DocPrivileges => ({
  ...rights,
  ...Object.fromEntries(taken.map(right => [right, false])),
});

/** Models and drawings come from their own programs: the app adds none. */
const NEVER = ['favorite', 'newfolder', 'addfile'];
const NOT_WHEN_SEALED = ['copyto', 'moveto', 'rename', 'delete', 'create', 'grant', 'update'];

const processUserPrivilege = (rights: DocPrivileges, { released }: DocFolder): DocPrivileges =>
  without(features.docOptionRight(rights), ...NEVER, ...(released ? NOT_WHEN_SEALED : []));

/** The models, drawings and documents of a design phase, in versions. */
export const designStore: DocStore = {
  page: 'DocFileListView',
  purges: true,
  processUserPrivilege,
  extendMenuItems: navigation =>
    features.hasDocExtMenus() && OfflineStateUtil.isOnLine() ? [transferEntry(navigation)] : [],
  hasTiles: ({ docType }) => docType !== DOCTYPE_DOC,
  renderEmptyView: ({ docType }) =>
    docType === DOCTYPE_DOC ? <NoDataView text="暂无数据" /> : <NoFilesView docType={docType} />,
};
