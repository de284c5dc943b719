/* Reads the XML and the JSON of the chart kit into one form. */
import type { KitJson } from '@classic/widget/graphic/data';

/** With names in lower case, and without what is empty. */
export type Attributes = Partial<Record<string, string>>;

/**
 * `value` is null where nothing usable was given; the point stays in the list because its index
 * ties it to a category.
 */
export interface Point {
  value: number | null;
  label?: string;
  color?: string;
  link?: string;
  hint?: string;
  /** Of scatter and bubble charts, whose `value` is y. */
  x?: number;
  z?: number;
}

/**
 * `renderAs` is in lower case, and `points` are matched to the chart's categories by index.
 */
export interface Series {
  name: string;
  color?: string;
  renderAs?: string;
  onSecondAxis: boolean;
  points: Point[];
}

/**
 * `series` is never empty when it comes from the readers: without datasets it holds one nameless
 * series, perhaps without points.
 */
export interface KitChart {
  settings: Attributes;
  categories: string[];
  series: Series[];
  trendLines: Attributes[];
  /** By what they apply to, in lower case. */
  fonts: Partial<Record<string, Attributes>>;
}

/** An element of either form: its attributes, and its children of a name in XML and in JSON. */
interface Part {
  attributes: Attributes;
  /**
   * Names are passed in lower case, since they are compared with lowered tags and keys. Where JSON
   * uses the same name as XML, the second is left out.
   */
  children(xmlName: string, jsonName?: string): Part[];
}

/**
 * True becomes "1" and false "0". Empty strings, null, undefined, objects and arrays are dropped,
 * so `??` can pass on to the next name in `pointOf`. If two names differ only in case, the later
 * one wins.
 */
const attributesOf = (pairs: [string, unknown][]): Attributes =>
  Object.fromEntries(
    pairs.flatMap(([name, value]) => {
      const given = typeof value === 'boolean' ? Number(value) : value;
      const isPlain = typeof given === 'number' || (typeof given === 'string' && given !== '');
      return isPlain ? [[name.toLowerCase(), String(given)]] : [];
    }),
  );

const xmlPart = (element: Element): Part => ({
  attributes: attributesOf([...element.attributes].map(({ name, value }) => [name, value])),
  // Ignores the JSON name. Only direct children are looked at, so a `set` inside a `dataset` isn't
  // taken for one of the root.
  children: (name) =>
    [...element.children].filter(({ tagName }) => tagName.toLowerCase() === name).map(xmlPart),
});

/**
 * Anything but an object, such as null or a bare number in a list, gives a part without attributes
 * or children, so a null in a dataset still becomes a point.
 */
function jsonPart(record: unknown): Part {
  const members = Object.entries(typeof record === 'object' && record ? record : {});
  return {
    attributes: attributesOf(members),
    // A single record and a list of records are treated alike: both become a flat array.
    children: (xmlName, name = xmlName) =>
      members.flatMap(([key, value]) => (key.toLowerCase() === name ? [value].flat().map(jsonPart) : [])),
  };
}

/**
 * The check for blank text is needed because `Number('')` is 0. "3.5" gives 3.5, while "n/a", " "
 * and "Infinity" give undefined.
 */
export function numberOf(text: string | undefined): number | undefined {
  const value = Number(text);
  return text?.trim() && Number.isFinite(value) ? value : undefined;
}

/** The kit writes colours with or without "#". */
export const colorOf = (text: string | undefined) =>
  /^#?[\da-f]{6}$/i.test(text ?? '') ? `#${text!.slice(-6)}` : undefined;

/**
 * Also reads categories, of which only the label is used. A value of "0" stays 0; only text that
 * is no number becomes null.
 */
const pointOf = ({ attributes: set }: Part): Point => ({
  value: numberOf(set.value ?? set.y) ?? null,
  label: set.label ?? set.name,
  color: colorOf(set.color),
  link: set.link,
  hint: set.tooltext ?? set.hovertext,
  x: numberOf(set.x),
  z: numberOf(set.z),
});

/**
 * Resolves which font applies to which object: an `apply` names its styles, separated by commas,
 * and the first font definition among them is taken. Styles of other types are left out.
 */
function fontsOf(root: Part): KitChart['fonts'] {
  // Takes the group's parts themselves along with their children, so JSON may list the styles
  // directly under `definition` or one level deeper under `style`.
  const listed = (group: string, item: string) =>
    root
      .children('styles')
      .flatMap((styles) => styles.children(group))
      .flatMap((part) => [part, ...part.children(item)])
      .map(({ attributes }) => attributes);
  const fonts = listed('definition', 'style').filter(({ type }) => type?.toLowerCase() === 'font');
  return Object.fromEntries(
    listed('application', 'apply').map(({ toobject = '', styles = '' }) => [
      toobject.toLowerCase(),
      fonts.find(({ name = '' }) => styles.split(',').includes(name)),
    ]),
  );
}

/**
 * The settings are passed separately because XML keeps them on the root and JSON under `chart`.
 * Points directly under the root count only when there is no dataset.
 */
function read(root: Part, settings: Attributes): KitChart {
  const single = root.children('set', 'data').map(pointOf);
  const datasets = root.children('dataset').map((dataset): Series => {
    const { seriesname = '', color, renderas, parentyaxis } = dataset.attributes;
    return {
      name: seriesname,
      color: colorOf(color),
      renderAs: renderas?.toLowerCase(),
      onSecondAxis: parentyaxis?.toUpperCase() === 'S',
      points: dataset.children('set', 'data').map(pointOf),
    };
  });
  const series = datasets.length > 0 ? datasets : [{ name: '', onSecondAxis: false, points: single }];
  // When no categories are named, the labels of the first series stand in for them.
  const named = root.children('categories').flatMap((part) => part.children('category').map(pointOf));
  return {
    settings,
    categories: (named.length > 0 ? named : series[0]!.points).map(({ label = '' }) => label),
    series,
    trendLines: root
      .children('trendlines')
      .flatMap((part) => part.children('line').map((line) => line.attributes)),
    fonts: fontsOf(root),
  };
}

export function readKitJson(json: KitJson): KitChart {
  const root = jsonPart(json);
  return read(root, root.children('chart')[0]?.attributes ?? {});
}

/** The kit took an ampersand that begins no entity, as links have them, for itself. */
const LONE_AMPERSAND = /&(?!(?:amp|lt|gt|quot|apos|#\d+|#x[\da-f]+);)/gi;

/** Nothing when the text is no XML. */
export function readKitXml(text: string): KitChart | undefined {
  // Trimmed because an XML declaration is an error after leading space. "a=1&b=2" becomes
  // "a=1&amp;b=2", while "&amp;" and "&#38;" are left as they are.
  const parsed = new DOMParser().parseFromString(text.trim().replace(LONE_AMPERSAND, '&amp;'), 'text/xml');
  // `DOMParser` doesn't throw on malformed XML but returns a document with this element.
  if (parsed.querySelector('parsererror')) return undefined;
  const root = xmlPart(parsed.documentElement);
  return read(root, root.attributes);
}

/**
 * Zero counts as a figure; only null doesn't.
 */
export const hasFigures = ({ series }: KitChart) =>
  series.some(({ points }) => points.some(({ value }) => value !== null));
