/*
 * Describes examples of small shared views as data: each has a title and a `view` function that
 * builds its view when called, so nothing is constructed on import. Vue components are wrapped in
 * `ComponentView`, while the other views are created directly. `satisfies` checks the object
 * against `WidgetDoc` without widening its type.
 */
import { h } from 'vue';
import KDBAlias from '@/corvex/models/kdb-alias.model';
import ComponentView from '@/lib/component-view';
import { Collection, PageableCollection } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import AliasChip from './alias-chip/alias-chip.view';
import DocumentSkeletonView from './document-skeleton/document-skeleton.view';
import EmptyView from './empty-view/EmptyView.vue';
import LoaderView from './loader/views/loader.view';
import PaginationToolbar from './pagination/PaginationToolbar.vue';
import PlatformPerformance from './platform-performance/PlatformPerformance.vue';
import ProgressBarView from './progress-bar/progress-bar.view';
import SidebarContentView, { FolderGroupView } from './sidebar-generic/views/sidebar-content.view';
import AxdTypography from './typography/AxdTypography.vue';

const pages = () => {
  // In client mode `fullCollection` holds all the models and the collection itself just the
  // current page. 312 models at 20 a page make 16 pages, the last with 12.
  const collection = new PageableCollection([], { mode: 'client', state: { pageSize: 20 } });
  // The models go into the full collection, from which the pages are cut; resetting the collection
  // itself would fill only a page. The ids run from 0 to 311.
  collection.fullCollection!.reset(Array.from({ length: 312 }, (_, id) => ({ id })));
  return collection;
};

export default {
  name: 'Small views',
  set: 'Shared views',
  text: 'What screens put between their own parts.',
  examples: [
    {
      title: 'Nothing to show',
      view: () =>
        new ComponentView({
          component: EmptyView,
          props: {
            emptyViewKey: 'MetaSearch',
            imgSize: 'xs',
            displayAction: true,
            actionLabel: 'New search',
          },
        }),
    },
    {
      title: 'Waiting',
      text: 'It covers the block that it stands in.',
      view: () => {
        const loader = new LoaderView();
        // Positioned relatively, the loader keeps to its own place in the example instead of
        // covering what is around it, and the height gives it room to be seen.
        Object.assign(loader.el.style, { position: 'relative', height: '6rem' });
        return loader;
      },
    },
    { title: 'Something is under way', view: () => new ProgressBarView() },
    { title: 'A document that is on its way', view: () => new DocumentSkeletonView() },
    {
      title: 'The bar above a list of components',
      view: () =>
        new ComponentView({
          component: PaginationToolbar,
          props: { collection: pages(), sortOptions: [{ label: 'Name', value: 'name' }] },
        }),
    },
    {
      title: 'Small titles',
      view: () =>
        new ComponentView({
          component: {
            // The component is made on the spot from a render function alone. It returns a list,
            // so the three titles have no element around them, and their texts are passed as
            // default slots.
            render: () => [
              h(AxdTypography, { overline: true }, () => 'Filters'),
              h(AxdTypography, { header: true, itemLabel: true }, () => 'Sources'),
              h(AxdTypography, { caption: true }, () => 'Last month'),
            ],
          },
          props: {},
        }),
    },
    {
      title: 'Folders in groups, for a side menu',
      view: () => {
        // `FolderGroupView` brings no folders of its own, so this subclass sets its collection in
        // `initialize`, before the children are drawn. It doesn't look at its model, so both
        // groups below list the same two folders.
        class Section extends FolderGroupView {
          initialize() {
            this.collection = new Collection([{ name: 'Latest documents' }, { name: 'Found on the web' }]);
          }
        }
        // Each model here is a group, and its name becomes the summary that opens it. The
        // `childView` option takes the place of the static `FolderGroupView`, which would leave
        // the groups without folders.
        const collection = new Collection([{ name: 'Grid storage' }, { name: 'Digital health' }]);
        return new SidebarContentView({ collection, childView: Section });
      },
    },
    {
      title: 'Another name of an entity',
      view: () => new AliasChip({ model: KDBAlias.findOrCreate({ id: 1, value: 'Li-ion' }) }),
    },
    {
      title: 'A page that is still to come',
      view: () => new ComponentView({ component: PlatformPerformance, props: {} }),
    },
  ],
} satisfies WidgetDoc;
