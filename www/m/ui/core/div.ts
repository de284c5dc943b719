/** A `div` for what a widget adds to the markup that it finds. */
export function div(className: string, ...content: (Node | string)[]): HTMLDivElement {
  const element = document.createElement('div');
  element.className = className;
  element.append(...content);
  return element;
}
