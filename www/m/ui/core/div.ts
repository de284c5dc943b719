/** A `div` for what a widget adds to the markup that it finds. */
export function div(className: string, ...content: (Node | string)[]): HTMLDivElement {
  const element = document.createElement('div');
  element.className = className;
  element.append(...content);
  return element;
}

/** The child with this class, or a new one around all that the element holds. */
export function wrapContent(element: HTMLElement, className: string): HTMLElement {
  const child = element.querySelector<HTMLElement>(`:scope > .${className}`);
  if (child) return child;
  const wrapper = div(className, ...element.childNodes);
  element.append(wrapper);
  return wrapper;
}
