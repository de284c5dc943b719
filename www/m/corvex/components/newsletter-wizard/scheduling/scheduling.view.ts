/*
 * Shows the form that says when a newsletter goes out and which documents it takes. The schedule
 * fields form the first fieldset and the remaining fields the second, with a warning above the
 * form for each lost recipient. On rendering and on change, the frequency decides which schedule
 * fields can be edited, and the next sending is computed anew and shown in its own field.
 */
import '@/corvex/components/autocomplete-list/hashtags.editor';
import '@/corvex/components/treeview/treeview-select.editor';
import type { Dayjs } from '@/lib/dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { DeepModel } from '@/lib/mvc';
import '@/ui/form/editors/date.editor';
import '@/ui/form/editors/view-wrapper.editor';
import type { Fieldset } from '@/ui/form/form.view';
import type { Schema } from '@/ui/form/schema';
import { findLostRecipients } from '@/corvex/components/newsletter-wizard/lost-recipients';
import NewsletterFormView from '@/corvex/components/newsletter-wizard/newsletter-form.view';
import { note } from '@/corvex/components/newsletter-wizard/pieces';
import { calculateNextSend, usesHour, usesWeekDay } from './next-send';
import NextSend from './next-send.view';

const WHEN = ['frequency', 'frequencyDay', 'frequencyHour', 'lastSend', 'nextSend'];

/** Which documents a newsletter takes by itself, and when it goes out. */
export default class SchedulingView extends NewsletterFormView {
  initialize() {
    const { model } = this;
    // The server's 0 for "never" is no date.
    model.set({ status: model.get('status') || 'all', lastSend: Number(model.get('lastSend')) || null });
  }

  className() {
    return `${super.className()} newsletter-schedule`;
  }

  /**
   * Notes come before the form's own markup, so they stand above the fieldsets; with no lost
   * recipient the list is empty and just the form is left.
   */
  template() {
    const lost = findLostRecipients(this.model as DeepModel);
    return html`${lost.map(({ message }) => note(message, 'warning'))}${super.template()}`;
  }

  fieldsets(): Fieldset[] {
    return [
      { legend: 'korvane:newsletter-wizard.scheduling-when', fields: WHEN },
      {
        legend: 'korvane:newsletter-wizard.scheduling-what',
        fields: Object.keys(this.fields).filter((name) => !WHEN.includes(name)),
      },
    ];
  }

  /**
   * Changes the given field descriptions in place. Editors whose name the schema lacks are
   * ignored, and a field without an entry here stays as it came, since `Object.assign` skips an
   * undefined source.
   */
  updateSchema(schema: Schema): Schema {
    const editors: Schema = {
      frequency: this.frequencyField(schema.frequency ?? {}),
      lastSend: { type: 'Date', time: true, help: 'korvane:newsletter-wizard.scheduling-last-send-info' },
      nextSend: { type: 'ViewWrapper', childView: NextSend, title: 'main:basket:formNextSend' },
      rubriques: {
        type: 'TreeviewSelect',
        title: 'main:basket.formSections',
        storeKey: 'rubrique',
        storeOptions: { parentId: 0 },
        condensed: true,
        multiple: true,
        withSelected: true,
        i18nTitle: 'main:form.classification',
        count: 0,
        check: 0,
        allow_multiple: 0,
        allow_read_only: 1,
        allow_create: 1,
        allow_root: 1,
        selector: 1,
        root: { id: '0', name: t('main:form.classification'), hasChildren: true },
      },
      hashtagsQuery: {
        type: 'AdvancedAutocompleteTag',
        hint: 'korvane:newsletter-wizard.scheduling-AdvancedTagMode',
      },
      tagValues: { type: 'AutocompleteTag' },
      'presentation.with_previously_sent_articles': {
        hint: 'korvane:newsletter-wizard.scheduling_previously_sent_articles_hint',
      },
    };
    for (const [name, field] of Object.entries(schema)) Object.assign(field, editors[name]);
    return schema;
  }

  onRender() {
    this.onChange();
  }

  /**
   * A day or hour that the chosen frequency doesn't use is disabled, not hidden. `getEditor` is
   * called with `?.` because the form may lack either field.
   */
  onChange() {
    const code = this.current('frequency');
    this.getEditor('frequencyDay')?.setDisabled(!usesWeekDay(code));
    this.getEditor('frequencyHour')?.setDisabled(!usesHour(code));
    this.renderNextSendTemplate(this.calculateNextSend());
  }

  /**
   * The bare name in the body is the imported function, not this method, so there is no recursion.
   * It gets one value for each name in `WHEN`.
   */
  calculateNextSend(): Dayjs | undefined {
    return calculateNextSend(Object.fromEntries(WHEN.map((name) => [name, this.current(name)])));
  }

  /**
   * Without a date the field is emptied and hidden; otherwise it gets the time in whole seconds,
   * as `unix()` gives it.
   */
  renderNextSendTemplate(date?: Dayjs): void {
    this.setValue({ nextSend: date?.unix() });
    this.toggleField('nextSend', date !== undefined);
  }

  /**
   * What the form shows wins over the model, so that the calculation follows unsaved input. A name
   * without a field falls back to the model.
   */
  private current(name: string): unknown {
    return name in this.fields ? this.getValue(name) : this.model.get(name);
  }
}
