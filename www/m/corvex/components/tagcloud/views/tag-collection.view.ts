import { html } from '@/lib/html';
import { CollectionView, View, type AnyModel, type Collection, type Model } from '@/lib/mvc';

export interface TagAttributes {
  /** Stands before the concept, such as "#". */
  prefix?: string;
  concept: string;
  /** How often it occurs. */
  weight?: number;
  /** The class of its progression: "up" or "down". */
  progrClass?: string;
  /** Leads to its documents. */
  link?: string;
}

export type Tag = Model<TagAttributes>;

/** What can be done with the tags: a cloud shows their size at a glance, a list their order. */
export type TagLevel = 'cloud' | 'list';

interface TagOptions {
  /** Of the most frequent tag. */
  largest: number;
}

const SMALLEST_SIZE = 0.85;
const LARGEST_SIZE = 1.9;

class TagView extends View<TagOptions, Tag> {
  tagName() {
    return 'li';
  }

  className() {
    return 'tag-cloud__item';
  }

  triggers() {
    return { 'click button': 'press' };
  }

  template() {
    const { prefix, concept, progrClass, weight } = this.model.attributes;
    return html`<button type="button">
      ${prefix}${concept}${progrClass && html`<i class="tag-cloud__progress ${progrClass}"></i>`}
      <span class="tag-cloud__weight">${weight}</span>
    </button>`;
  }

  onRender() {
    const share = (this.model.get('weight') ?? 0) / this.options.largest;
    const size = SMALLEST_SIZE + (LARGEST_SIZE - SMALLEST_SIZE) * Math.sqrt(share);
    this.el.style.setProperty('--size', `${size.toFixed(2)}em`);
  }
}

/** The tags themselves. Triggers "tag:press" with the tag. */
export default class TagCollectionView extends CollectionView<object, AnyModel, Collection<Tag>, TagView> {
  static childView = TagView;

  tagName() {
    return 'ul';
  }

  className() {
    return 'tag-cloud__tags';
  }

  childViewOptions(): TagOptions {
    return { largest: Math.max(1, ...this.collection.map((tag) => tag.get('weight') ?? 0)) };
  }

  childViewEvents() {
    return { press: ({ model }: TagView) => this.trigger('tag:press', model) };
  }

  /** A cloud goes by the alphabet, a list by weight. */
  setLevel(level: TagLevel): void {
    this.el.dataset.level = level;
    this.setComparator(({ model }: { model: Tag }) =>
      level === 'cloud' ? model.get('concept').toLowerCase() : -(model.get('weight') ?? 0),
    );
  }
}
