/** Builds an element; texts go in as texts, never as markup. */
export const make = <Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className = '',
  text = '',
): HTMLElementTagNameMap[Tag] => {
  const element = document.createElement(tag);
  element.className = className;
  element.textContent = text;
  return element;
};

/** `icon` is one of the page's own pictures. */
export const makeButton = (
  { className = '', label, icon, text }: { className?: string; label: string; icon?: string; text?: string },
  onTap: () => void,
): HTMLButtonElement => {
  const button = make('button', className);
  button.type = 'button';
  button.setAttribute('aria-label', label);
  if (icon) button.innerHTML = icon;
  if (text) button.append(make('span', '', text));
  button.onclick = onTap;
  return button;
};
