export interface Clipboard {
  setText(text: string): Promise<void>;
}

export const clipboard: Clipboard = {
  setText: text => navigator.clipboard.writeText(text),
};
