/** What the pages and their libraries call, and web views from Chrome 64 on don't all have. */
const fill = (target: object | undefined, values: Record<string, unknown>) => {
  for (const [name, value] of Object.entries(values))
    if (target && !(name in target))
      Object.defineProperty(target, name, { value, configurable: true, writable: true });
};

function at<Item>(this: ArrayLike<Item>, index: number): Item | undefined {
  return this[index < 0 ? this.length + index : index];
}

/** Holds on to what it names: the model library lets go by itself of what is taken away. */
class StrongRef<Target> {
  constructor(private target: Target) {}
  deref = () => this.target;
}

class NoRegistry {
  register = () => undefined;
  unregister = () => undefined;
}

const settle = (work: unknown) =>
  Promise.resolve(work).then(
    value => ({ status: 'fulfilled', value }),
    reason => ({ status: 'rejected', reason }),
  );

fill(self, {
  globalThis: self,
  WeakRef: StrongRef,
  FinalizationRegistry: NoRegistry,
  // The PDF library asks for copies of pictures that nobody changes.
  structuredClone: (value: unknown) => value,
});
const owns = Object.prototype.hasOwnProperty;
fill(Object, { hasOwn: (record: object, name: PropertyKey) => owns.call(record, name) });
fill(Promise, { allSettled: (works: Iterable<unknown>) => Promise.all([...works].map(settle)) });
fill(Object.getPrototypeOf(Uint8Array.prototype), { at });
fill(String.prototype, {
  at,
  replaceAll(this: string, what: string | RegExp, by: string) {
    return typeof what === 'string' ? this.split(what).join(by) : this.replace(what, by);
  },
});
fill(Array.prototype, {
  at,
  flat<Item>(this: (Item | Item[])[]) {
    return ([] as Item[]).concat(...this);
  },
  flatMap<Item, Result>(this: Item[], toResults: (item: Item, index: number) => Result | Result[]) {
    return ([] as Result[]).concat(...this.map(toResults));
  },
});
// The PDF library's worker runs this too, and knows no elements.
fill(self.Element?.prototype, {
  replaceChildren(this: Element, ...nodes: (Node | string)[]) {
    this.textContent = '';
    this.append(...nodes);
  },
});
