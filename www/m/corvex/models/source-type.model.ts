/*
 * Declares a kind of source that belongs to one category and derives its presentation from its id.
 * Each computed value starts from a key that `keyOf` builds and has a default beside it. The
 * category's class is imported as a value here, while the category's module names this one only by
 * a string, which keeps the two from importing each other.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import { one, RelationalModel } from '@/lib/mvc';
import { addPathName } from '@/lib/helpers-urls';
import { keyOr, unlessSet } from './catalogue-text';
import SourceCategory from './source-category.model';

export interface SourceTypeAttributes {
  /** A short name, such as "rss". */
  id: string;
  enabled?: boolean;
  /** The description of its form. */
  schema: object;
  category: SourceCategory | null;
  img: string;
  /** Keys of texts; `indexedData` tells what is read from such a source. */
  title: string;
  desc: string;
  indexedData: string | null;
  url: string;
  color: string;
}

const DEFAULT_TITLE = 'sources:source-type.default.title';
/**
 * The id comes before `source-type` here, unlike in the keys of a category: "rss" and "title" give
 * `sources:rss.source-type.title`.
 */
const keyOf = ({ id }: SourceType, name: string) => `sources:${id}.source-type.${name}`;

/** A kind of source, as the catalogue offers it. */
export default class SourceType extends RelationalModel<SourceTypeAttributes> {
  static type = Consts.TYPE_SOURCE_TYPE;
  static imgBasePath = 'fenwold/cairnel/assets/img/sourcetype/';

  static relations() {
    return { category: one(SourceCategory, { reverse: 'sourceType' }) };
  }

  /**
   * `title`, `desc` and `indexedData` yield keys, whereas `img`, `url` and `color` are already
   * translated. An empty `indexedData` becomes `null`.
   */
  static computed() {
    return {
      img: unlessSet((type: SourceType) =>
        addPathName(SourceType.imgBasePath, t(keyOr(keyOf(type, 'img'), 'sources:source-type.default.img'))),
      ),
      title: unlessSet((type: SourceType) => keyOr(keyOf(type, 'title'), DEFAULT_TITLE)),
      desc: unlessSet((type: SourceType) => keyOr(keyOf(type, 'desc'), DEFAULT_TITLE)),
      indexedData: unlessSet((type: SourceType) => keyOr(keyOf(type, 'indexedData'), '') || null),
      url: unlessSet((type: SourceType) => t(keyOr(keyOf(type, 'url'), ''))),
      color: unlessSet((type: SourceType) => t(keyOr(keyOf(type, 'color'), '#ffffff'))),
    };
  }

  defaults() {
    // Each call makes a new object, so two types never share one default schema.
    return { ...super.defaults(), schema: {} };
  }
}

App.setModels({ SourceType });
