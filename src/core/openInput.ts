/** What is in a form, under the name by which the form finds it again. */
export type NamedInput = [form: string, input: object];

export interface Form {
  /** Answers what would go with its page; nothing where there is nothing to come back. */
  readInput?(): NamedInput | undefined;
  /** Its page is sliding out; what it held is saved or given up. */
  isLeft?: boolean;
  /** Whether its user looks at it. */
  isInFront?(): boolean;
}

const forms = new Set<Form>();
const holders = new Set<Form>();

/** Forms enter themselves here while leaving them would lose something. */
export const openInput = {
  add: (form: object): void => void holders.add(form as Form),
  /** Answers whether it was entered. */
  delete: (form: object): boolean => holders.delete(form as Form),
  list: (): Form[] => [...holders].filter(({ isLeft }) => !isLeft),

  /** Every form, for as long as its page is there. */
  open(form: Form): () => void {
    forms.add(form);
    return () => void forms.delete(form);
  },
  /** Where a photo of the camera goes, also when nothing is in the form yet. */
  findInFront: (): Form | undefined => [...forms].findLast(form => form.isInFront?.()),
};

/** Whether going elsewhere would lose what somebody has put in. */
export const holdsInput = (): boolean => openInput.list().length > 0;
