import { byId } from '@classic/shell/nodes';

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';

const entriesOf = (value: unknown): [string, string][] =>
  typeof value === 'object' && value ? Object.entries(value).map(([name, item]) => [name, String(item)]) : [];

/** Makes a function that finds an element of a pack's form: by its id, else as that element of an action. */
export function packsource_makeGetElement(elementName: unknown) {
  if (typeof elementName !== 'string') return false as const;
  return (elementId?: unknown, action?: unknown, mode?: unknown): HTMLElement | null => {
    if (isText(elementId)) return byId(elementId.replace(/^#/, ''));
    return isText(action) && isText(mode) ? byId(`pack_source_${action}_${elementName}_${mode}`) : null;
  };
}

/** Makes a function that gives an element the "<name>Styles" and "<name>Attribs" of a record. */
export function packsource_makeSetAttributes(elementName: unknown) {
  if (typeof elementName !== 'string') return false as const;
  return (node: unknown, cfg: unknown): boolean => {
    if (!(node instanceof HTMLElement) || typeof cfg !== 'object' || !cfg) return false;
    Object.assign(node.style, Object.fromEntries(entriesOf(Reflect.get(cfg, `${elementName}Styles`))));
    for (const [name, value] of entriesOf(Reflect.get(cfg, `${elementName}Attribs`)))
      node.setAttribute(name, value);
    return true;
  };
}
