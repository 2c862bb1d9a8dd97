interface Form {
  /** Remembers its input for the case that its page goes without being left. */
  keepInput?(): void;
  /** Its page is sliding out; what it held is saved or given up. */
  isLeft?: boolean;
}

const holders = new Set<Form>();

/** Forms enter themselves here while leaving them would lose something. */
export const openInput = {
  add: (form: object): void => void holders.add(form as Form),
  /** Answers whether it was entered. */
  delete: (form: object): boolean => holders.delete(form as Form),
  keep: (): void => {
    for (const form of holders) form.keepInput?.();
  },
};

/** Whether going elsewhere would lose what somebody has put in. */
export const holdsInput = (): boolean => [...holders].some(({ isLeft }) => !isLeft);
