import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { T } from '@classic/shell/labels';
import type { WidgetId, WidgetRecord } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';
import { keepingFocus, valueIn } from './fields';

const SEARCH_FIELD = '.search_res_search input';

/** The server's search of knowledge documents. What is searched becomes the widget's configuration. */
export class MyKmSearchWidget extends qivSpaceWidget {
  private searched?: string;

  constructor(id: WidgetId, record?: WidgetRecord) {
    super(id, record);
    hub.listen(ClassicEvents.ON_KMDOC_UPLOADED, () => void this.updateWidget(), this.owner.signal);
  }

  render(): void {
    const { contentNode: content, field: before } = this;
    const typed = before === document.activeElement ? before?.value : undefined;
    keepingFocus(content, () => super.render());
    const { field } = this;
    // Whoever goes on typing while his search runs keeps the text.
    if (typed !== undefined && typed !== this.searched && field) field.value = typed;
    const toggle = content?.querySelector('.advanced_params_toggle');
    toggle?.addEventListener('click', (event) => {
      event.preventDefault();
      const isHidden = content?.querySelector('.km_filters')?.classList.toggle('hide');
      toggle.textContent = isHidden ? T('adv_search_show') : T('adv_search_hide');
      toggle.setAttribute('aria-expanded', String(!isHidden));
    });
    for (const select of content?.querySelectorAll('.sep2 select') ?? [])
      select.addEventListener('change', () => void this.refreshSearch());
    field?.form?.addEventListener('submit', (event) => {
      // The server's form may have a handler of its own.
      if (event.defaultPrevented) return;
      event.preventDefault();
      void this.refreshSearch();
    });
  }

  /** After a failure the fields stay as they were filled in. */
  refreshSearch(): Promise<void> {
    const { contentNode: content } = this;
    this.searched = this.field?.value;
    return this.updateWidget(true, {
      _CF_group: valueIn(content, '_CF_group'),
      _CF_country: valueIn(content, '_CF_country'),
      _CF_area: valueIn(content, '_CF_area'),
      _CF_query: this.searched,
      _CF_showfilters: 1,
      onFailure: tellFailure,
    });
  }
  /** The server draws it anew with each answer. */
  private get field() {
    return this.contentNode?.querySelector<HTMLInputElement>(SEARCH_FIELD);
  }
}
