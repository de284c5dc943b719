import PopupRef from '@/ui/core/popup-ref';

/** What the opener of a full-screen layer keeps, to follow the layer and to close it. */
export default class ViewRef extends PopupRef {
  get view() {
    return this.options.view;
  }

  get viewContainer() {
    return this.options.container;
  }

  get overlayRef() {
    return this.options.overlayRef;
  }
}
