// biome-ignore lint/suspicious/noExplicitAny: each event has a payload of its own.
type Listener = (...args: any[]) => void;

const listeners = new Map<string, Set<Listener>>();

/** Notices between parts of the app that share no module. */
export const deviceEvents = {
  on(name: string, listener: Listener): () => void {
    const known = listeners.get(name) ?? new Set();
    listeners.set(name, known.add(listener));
    return () => void known.delete(listener);
  },
  emit(name: string, ...args: unknown[]): void {
    for (const listener of [...(listeners.get(name) ?? [])]) listener(...args);
  },
};
