import { randomBytes } from 'node:crypto';
import { DAY_MS } from './period';
import type { Records, Stored } from './records';
import { refuse } from './refuse';

const LIFETIME_MS = 60 * 60 * 1000;

type Code<Target> = Target & { code: string; createTime: number };

/** Codes that open one thing to whoever holds them, without a login. They stand in addresses, so they end soon. */
export class Codes<Target extends object> {
  constructor(
    private kind: string,
    private refusal: string,
  ) {}

  create(records: Records, target: Target): string {
    const codes = records.of<Code<Target>>(this.kind);
    for (const { id, createTime = 0 } of codes.list()) if (Date.now() - createTime > DAY_MS) codes.remove(id);
    const code = randomBytes(16).toString('hex');
    codes.insert({ ...target, code, createTime: Date.now() });
    return code;
  }

  open(records: Records, code: string | null): Stored<Target> {
    const found = this.find(records, code);
    return Date.now() - found.createTime <= LIFETIME_MS ? found : refuse(403, this.refusal);
  }

  /** For what began in time: a large file takes its while. */
  find(records: Records, code: string | null): Stored<Code<Target>> {
    return records.of<Code<Target>>(this.kind).find('code', code) ?? refuse(403, this.refusal);
  }

  /** It serves once. */
  remove(records: Records, { id }: Stored<Target>): void {
    records.of(this.kind).remove(id);
  }
}
