import { findKeptInput, nameForm } from '@/core/keptInputs';
import { expectLostPhoto } from '@/core/lostPhotos';
import type { NamedInput } from '@/core/openInput';
import { Toast } from '@/framework/Toast';

const RESTORED = '已恢复您上次填写的内容';

/**
 * What was in a form whose page went without being left: the sign-in had expired, the page broke, the phone ended the
 * app. Its user finds it there when he opens the same form again.
 */
export class KeptInput<Input extends object> {
  private key: string;
  /** Nothing, unless that has happened. */
  readonly input: Input | undefined;
  /** Whether the form begins at a spot that its user has just touched: that one counts, and he is told so. */
  isPlaced = false;

  constructor(...form: unknown[]) {
    this.key = nameForm(...form);
    this.input = findKeptInput(this.key) as Input | undefined;
    expectLostPhoto(this.key);
    // Not while the page is being drawn.
    if (this.input)
      setTimeout(() => Toast.info(this.isPlaced ? `${RESTORED}，位置以本次点选为准` : RESTORED, 3));
  }

  /** What is kept from now on comes back in another form. */
  moveTo(...form: unknown[]): void {
    this.key = nameForm(...form);
  }

  /** What the form holds, as its guard asks for it. */
  keep(input: Input): NamedInput {
    return [this.key, input];
  }
}
