/*
 * Checks the rules behind the preview: what kind a file is, how its size is written, which menu
 * entries it gets, and when joined models open or are explained away. The cases are tables run
 * against pure functions, except for the menus, which also depend on the stored network state.
 */
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { getSourceSubtype } from '../markups/getSourceSubtype';
import { bytesToSize } from './bytesToSize';
import { convertOpenType, type OpenType } from './convertOpenType';
import { explainNone, getIntegrationInfo } from './integrations';
import { PreviewMenus } from './previewMenus';

// The codes that end in "_Document_For_Mobile" match no known ending and fall back to "doc"; there
// the file name alone decides the subtype, in capitals too.
it.each([
  ['', 'a.pdf', 'doc', 'document'],
  ['Domvale_Document_For_Mobile', 'a.DWG', 'doc', 'doc.drawn'],
  ['Domvale_Document_For_Mobile', 'a.rvt', 'doc', 'doc.model'],
  ['Domvale_Scheme_Material_For_Mobile', undefined, 'doc', 'document'],
  ['Domvale_Construction_Model_For_Mobile', 'a.rvt', 'model', 'model'],
  ['Domvale_Construction_Drawing_For_Mobile', 'a.dwg', 'drawing', 'drawn'],
  ['Domvale_Construction_Model_View_For_Mobile', null, 'integration', 'integrating.model'],
])('knows what a file of module "%s" named %s is', (moduleCode, name, type, subtype) => {
  expect(convertOpenType(moduleCode)).toBe(type);
  expect(getSourceSubtype(moduleCode, name)).toBe(subtype);
});

// 1048575 bytes are just under 1024 KB, so the unit stays KB and the value, about 1023.999, is cut
// to 1023. Rounding to three digits would give "1.02e+3" instead, and likewise "1.00e+3" for 1000
// bytes.
it.each([
  [undefined, '0 B'],
  [1000, '1000 B'],
  [1023, '1023 B'],
  [1536, '1.50 KB'],
  [1048576, '1.00 MB'],
  [1048575, '1023 KB'],
])('writes %s bytes as %s', (bytes, expected) => {
  expect(bytesToSize(bytes)).toBe(expected);
});

const MARKUPS = '查看批注';
const SHARE = '分享';

it.each<[string, object, boolean, string[]]>([
  ['a PDF file', { name: 'a.pdf' }, true, [MARKUPS, SHARE]],
  ['a PDF file opened from a markup', { name: 'a.pdf', xdata: '{}' }, true, []],
  ['a picture', { name: 'a.png' }, true, [SHARE]],
  ['a Word file without the right to download', { name: 'a.docx', userPrivilege: {} }, true, [MARKUPS]],
  ['a model', { name: 'a.rvt', type: 'model' }, true, [MARKUPS, SHARE]],
  ['a drawing without a network', { name: 'a.dwg', type: 'drawing' }, false, [MARKUPS]],
])('offers for %s', (_, file, isOnline, expected) => {
  // Set anew for each case and before getMenus, which decides on the share entry at the time of
  // the call.
  storage.setOfflineState(isOnline);
  // The case comes last, so its type or its empty userPrivilege replaces the default.
  const known = { type: 'doc' as OpenType, userPrivilege: { download: true }, ...file };
  const menus = PreviewMenus.getMenus({} as Navigation, known);
  expect(menus.map(({ text }) => text)).toEqual(expected);
});

// A missing status counts as success, and capitals don't matter. After "failed" even a building
// that succeeded stays closed.
it.each([
  ['success', undefined, true, undefined],
  ['processing', 'SUCCESS', true, /先为您打开上一次成功的集成模型$/],
  ['processing', 'failed', false, /请稍后查看$/],
  ['failed', 'success', false, /请重新发起模型集成$/],
])('after "%s" a building with status %s opens: %s', (latest, status, canOpen, advice) => {
  const info = getIntegrationInfo(latest, { status });
  expect(info.canOpen).toBe(canOpen);
  if (advice) expect(info.msg).toMatch(advice);
  else expect(info.msg).toBeUndefined();
});

it.each([
  ['', '暂未发起集成模型'],
  ['processing', '模型正在集成中，\n请稍后查看'],
  ['failed', '最新发起的模型集成失败，\n请确认模型文件格式有效，再重新发起'],
])('explains a version without joined models after "%s"', (status, text) => {
  expect(explainNone({ status, buildings: [] })).toBe(text);
});
