/*
 * Describes the filter and file inputs as one documentation record: two live examples, then
 * options, events and methods in words. The filter example is built from small views declared
 * here. Its screen hands the same collection to a FilterInput and to a list of topics, so what the
 * filter does to the collection is done to the list's own data.
 */
import { html } from '@/lib/html';
import { Collection, CollectionView, Model, View } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import FileInput from './FileInput.view';
import FilterInput from './FilterInput.view';

type Topic = Model<{ name: string }>;

class TopicView extends View<object, Topic> {
  className() {
    return 'listItem';
  }
  template() {
    return html`${this.model.get('name')}`;
  }
}

class TopicsView extends CollectionView<object, Topic> {
  static childView = TopicView;
}

class FilteredTopics extends View {
  regions() {
    return { filter: '.js-filter', topics: '.js-topics' };
  }
  template() {
    return html`<div class="js-filter"></div>
      <div class="js-topics"></div>`;
  }
  /**
   * Both children must get this one instance. With a collection for each, the filter would narrow
   * its own and leave the list as it was.
   */
  onRender() {
    const names = ['Batteries', 'Charging stations', 'Electric trucks', 'Rare earths'];
    const collection = new Collection<Topic>(names.map((name) => new Model({ name })));
    // An array even for a single text, since the filter takes several texts for each model.
    const checkWith = (topic: Topic) => [topic.get('name')];
    this.showChildView('filter', new FilterInput<Topic>({ collection, checkWith, instant: true }));
    this.showChildView('topics', new TopicsView({ collection }));
  }
}

/**
 * Each view is a function, so a widget is made when an example is called for, and anew each time.
 */
export default {
  name: 'Inputs',
  set: 'Material look',
  text: 'FilterInput keeps of a collection what matches a text; FileInput chooses files.',
  examples: [
    { title: 'Filter', view: () => new FilteredTopics() },
    { title: 'Files', view: () => new FileInput({ multiple: true, attr: { 'aria-label': 'Files' } }) },
  ],
  options: [
    { name: 'attr, name, id', text: 'Attributes of the element; for both.' },
    { name: 'multiple', text: 'FileInput: several files at once.' },
    { name: 'collection', text: 'FilterInput: what is filtered.' },
    { name: 'checkWith', text: 'FilterInput: called with a model, answers the texts to search in.' },
    {
      name: 'onAfterFiltering',
      text: 'FilterInput: called with the matching texts and the model, for each.',
    },
    { name: 'placeholder', text: 'FilterInput: in place of the usual one.' },
    { name: 'instant', text: 'FilterInput: filters while the user types, not only on Enter.' },
  ],
  events: [{ name: 'search', text: 'FilterInput: the collection has been filtered.' }],
  methods: [{ name: 'setCollection(collection)', text: 'FilterInput: filters another one from now on.' }],
} satisfies WidgetDoc;
