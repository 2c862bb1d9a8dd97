/*
 * Turns features on in a copy of the built app by changing its script text, and returns the copy's
 * path; the original folder stays as it is.
 */
import assert from 'node:assert/strict';
import { cpSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const CODE = '_expo/static/js/web';

/** Copies the built app and switches features on that it is delivered without. */
export const switchOn = (features: string[], app: string, copy: string): string => {
  cpSync(app, copy, { recursive: true });
  const files = readdirSync(join(copy, CODE)).map(name => join(copy, CODE, name));
  for (const feature of features) {
    // !1 is false and !0 is true. Files are read anew for each feature, so switches in the same
    // file add up.
    const file = files.find(name => readFileSync(name, 'utf8').includes(`${feature}:()=>!1`));
    assert.ok(file, `The app has no switch ${feature}`);
    writeFileSync(file, readFileSync(file, 'utf8').replace(`${feature}:()=>!1`, `${feature}:()=>!0`));
  }
  return copy;
};
