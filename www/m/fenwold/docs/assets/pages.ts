import config from '@/fenwold/docs/pages/config.json';
import widgets from './widgets';

/** An entry of the page list. */
export interface PageEntry {
  /** The title, in the menu and of the page. */
  name: string;
  /** The entry's part of the address. */
  path?: string;
  /** The entry's file, when it isn't named like its path. */
  filePath?: string;
  icon?: string;
  type?: string;
  /** Leaves it out, with everything below it. */
  disabled?: boolean;
  children?: PageEntry[];
}

export interface TocItem extends Pick<PageEntry, 'name' | 'path' | 'icon' | 'type'> {
  absoluteFilePath?: string;
  children?: TocItem[];
}

/** Files of sub-entries lie in a folder that is named after the address of their parent. */
export function buildToc(entries: PageEntry[], folder = ''): TocItem[] {
  return entries
    .filter(({ disabled }) => !disabled)
    .map(({ type, name, path, icon, filePath = path, children }) => ({
      type,
      name,
      path,
      icon,
      absoluteFilePath: filePath === undefined ? undefined : folder + filePath,
      ...(children && {
        children: buildToc(children, path === undefined ? folder : `${folder}${path}/`),
      }),
    }));
}

const toc = buildToc(config.children);

// The widgets' pages stand beside the widgets.
for (const set of toc.filter(({ type }) => type === 'set')) {
  set.children = widgets
    .filter(({ doc }) => doc.set === set.name)
    .map(({ id, path, doc }) => ({ type: 'widget', name: doc.name, path, absoluteFilePath: id }));
}

export default toc;
