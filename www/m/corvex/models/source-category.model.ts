/*
 * Declares a catalogue category whose picture, title and description are derived from its id by
 * way of text keys, each paired with a default key. Title and description stay keys that the
 * caller has to translate. The picture's key is translated here, because its text is the file name
 * that goes behind `imgBasePath`.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import { many, RelationalModel, type Collection } from '@/lib/mvc';
import { addPathName } from '@/lib/helpers-urls';
import { keyOr, unlessSet } from './catalogue-text';
import type SourceType from './source-type.model';

export interface SourceCategoryAttributes {
  /** A short name, such as "general". */
  id: string;
  img: string;
  /** Keys of texts. */
  title: string;
  desc: string;
  sourceType: Collection<SourceType>;
}

/**
 * For the id "general", `desc` with the fallback "title" hands `keyOr` the keys
 * `sources:source-category.general.desc` and `sources:source-category.default.title`.
 */
const textOf = ({ id }: SourceCategory, name: string, fallback = name) =>
  keyOr(`sources:source-category.${id}.${name}`, `sources:source-category.default.${fallback}`);

/** A category of the source catalogue. */
export default class SourceCategory extends RelationalModel<SourceCategoryAttributes> {
  static type = Consts.TYPE_SOURCE_CATEGORY;
  static imgBasePath = 'fenwold/cairnel/assets/img/sourcecat/';

  static relations() {
    return { sourceType: many('SourceType', { reverse: 'category', json: false }) };
  }

  static computed() {
    return {
      img: unlessSet((category: SourceCategory) =>
        addPathName(SourceCategory.imgBasePath, t(textOf(category, 'img'))),
      ),
      title: unlessSet((category: SourceCategory) => textOf(category, 'title')),
      desc: unlessSet((category: SourceCategory) => textOf(category, 'desc', 'title')),
    };
  }
}

App.setModels({ SourceCategory });
