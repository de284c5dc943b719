import type { WidgetDoc } from '@/ui/core/widget-doc';

/** The code of a widget's examples; those made from markup alone have none. */
export interface ExampleCode {
  /** What they share: imports and helpers. */
  shared: string;
  views: string[];
}

const docs = import.meta.glob<WidgetDoc>('../../../{ui,corvex}/**/*.doc.ts', {
  eager: true,
  import: 'default',
});
const codes = import.meta.glob<ExampleCode>('../../../{ui,corvex}/**/*.doc.ts', {
  query: '?code',
  import: 'default',
});

/** The modules whose exports bear the names of the attributes that make widgets. */
const makers = import.meta.glob<object>('../../../{ui,corvex}/**/attributes.ts', { eager: true });

/** In a folder with several pages, each names its attributes itself. */
function makersOf(file: string): string[] {
  const folder = file.slice(0, file.lastIndexOf('/') + 1);
  const pages = Object.keys(docs).filter((page) => page.startsWith(folder));
  return pages.length > 1 ? [] : Object.keys(makers[`${folder}attributes.ts`] ?? {});
}

export interface Widget {
  /** Where its page stands, such as "ui/switch/switch". */
  id: string;
  /** The last part of its address. */
  path: string;
  doc: WidgetDoc;
  /** The attributes that make it. */
  madeBy: string[];
  loadCode(): Promise<ExampleCode>;
}

/** Every widget that has a page, by name. */
const widgets: Widget[] = Object.entries(docs)
  .map(([file, doc]) => ({
    id: file.replace('../../../', '').replace('.doc.ts', ''),
    path: doc.name.toLowerCase().match(/\w+/g)!.join('-'),
    doc,
    madeBy: makersOf(file),
    loadCode: codes[file]!,
  }))
  .toSorted((one, other) => one.doc.name.localeCompare(other.doc.name));

export default widgets;
