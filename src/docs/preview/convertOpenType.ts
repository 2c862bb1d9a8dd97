export type OpenType = 'model' | 'drawing' | 'integration' | 'doc';

const ENDINGS: [ending: string, type: OpenType][] = [
  ['_Material_For_Mobile', 'doc'],
  ['_Model_For_Mobile', 'model'],
  ['_Drawing_For_Mobile', 'drawing'],
  ['_Model_View_For_Mobile', 'integration'],
];

/** What a module keeps, by its code; there is one for each design phase. */
export const convertOpenType = (moduleCode = ''): OpenType =>
  ENDINGS.find(([ending]) => moduleCode.endsWith(ending))?.[1] ?? 'doc';
