/*
 * Checks that a file's name decides how it is shown, except for joined models and drawing views,
 * which keep their type.
 */
import { convertPreviewType } from './convertPreviewType';
import type { PreviewType } from './PreviewRequest';

// A `relevant_` type lasts only while the name agrees: 'tower.rvt' opened as `relevant_drawing`
// becomes a plain `model`. A name like 'rvt清单.xlsx' merely mentions a model and stays a `doc`.
it.each<[PreviewType, string | undefined, PreviewType]>([
  ['model', 'Tower.RVT', 'model'],
  ['relevant_model', 'tower.rvt', 'relevant_model'],
  ['relevant_model', undefined, 'relevant_model'],
  ['drawing', 'plan.DWG', 'drawing'],
  ['relevant_drawing', 'plan.dwg', 'relevant_drawing'],
  ['relevant_drawing', 'tower.rvt', 'model'],
  ['doc', '1#楼RVT模型审查意见.pdf', 'pdf'],
  ['doc', 'rvt清单.xlsx', 'doc'],
  ['doc', '1#楼RVT模型.zip', 'doc'],
  ['doc', 'tower.rvt.0001', 'model'],
  ['doc', 'a_rvt.dwg', 'drawing'],
  ['model', 'spec.pdf', 'pdf'],
  ['doc', 'report.DOCX', 'word'],
  ['doc', 'photo.jpg', 'doc'],
  ['model', 'README', 'doc'],
  ['integration', 'a.pdf', 'integration'],
  ['model_drawing', 'a.pdf', 'model_drawing'],
])('shows %s %s as %s', (type, name, expected) => {
  expect(convertPreviewType(type, name)).toBe(expected);
});
