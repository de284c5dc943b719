import { html } from '@/lib/html';
import { CollectionView, View, type AnyModel } from '@/lib/mvc';

class FolderView extends View {
  className() {
    return 'row item item-child hoverable';
  }

  template() {
    return html`${this.model.get('name') as string}`;
  }
}

/** A group of folders; a subclass gives it a collection with its folders. */
export class FolderGroupView<M extends AnyModel = AnyModel> extends CollectionView<object, M> {
  static childView = FolderView;

  tagName() {
    return 'details';
  }

  childViewContainer() {
    return '.children';
  }

  template() {
    return html`<summary>${this.model.get('name') as string}</summary>
      <div class="children"></div>`;
  }
}

/** Folders in groups that open and close. */
export default class SidebarContentView extends CollectionView {
  static childView = FolderGroupView;

  className() {
    return 'accordeon';
  }
}
