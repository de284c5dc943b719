/*
 * Builds the form that mails one or more documents, proposes values for it and posts it. The form
 * is rendered first; the subject, the sender, the message and the display mode are then filled in
 * as their answers arrive. Since the user may already be typing or may have closed the form, late
 * values go only into empty fields of a living view. The display mode, which is never empty at the
 * start, has its own rule.
 */
import '@/corvex/stores/documents/capitalized-document.store';
import '@/corvex/stores/user.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { type Id } from '@/lib/mvc';
import { ask, change } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import '@/ui/form/editors/rich-text.editor';
import type { Schema, Values } from '@/ui/form/form.view';
import RecommendationForm, { recipientsField } from './recommendation-form.view';

interface AdvancedRecommendationOptions {
  documentsIds: readonly Id[];
}

interface Presets {
  presentation: {
    preferences?: { sender?: string; displayMode?: string };
    mode?: string | null;
    /** Markup. */
    recommendation_message?: string | null;
  };
}

const FEATURE = 'advanced-recommendation';
const TEXTS = `main:document-viewer:${FEATURE}`;

/** Sends documents by e-mail, with a word to whoever gets them. */
export default class AdvancedRecommendationView extends RecommendationForm<AdvancedRecommendationOptions> {
  feature() {
    return FEATURE;
  }

  schema(): Schema {
    // The default "summary" of displayMode is also what loadPresets compares with to see whether
    // the choice is untouched: change both together.
    return {
      sender: { title: `${TEXTS}.sender-label`, validators: ['required', 'email'] },
      ...recipientsField(FEATURE, true),
      subject: { title: `${TEXTS}.subject-label`, validators: ['required'] },
      displayMode: {
        type: 'ButtonSelect',
        title: `${TEXTS}.displayMode-label`,
        options: Object.fromEntries(
          ['full', 'summary', 'list'].map((mode) => [mode, t(`${TEXTS}.displayMode-${mode}-label`)]),
        ),
        defaultValue: 'summary',
      },
      attachments: { type: 'Checkbox', title: `${TEXTS}.attachments-label` },
      message: { type: 'RichText', title: `${TEXTS}.message-label`, addLinkButtons: true },
    };
  }

  onRender() {
    super.onRender();
    // Not awaited, so the form can be used while the presets load; a failure is only logged.
    this.loadPresets().catch((error: unknown) => console.warn(error));
  }

  successKey() {
    // One document gives "on-success-response", three give "on-success-response-multiple".
    return `on-success-response${this.options.documentsIds.length > 1 ? '-multiple' : ''}`;
  }

  errorKey(error: unknown) {
    // Errors without a JSON body, or with another code than "rights", get the parent's text.
    const { responseJSON } = error as JQuery.jqXHR;
    return (responseJSON as { error?: string } | undefined)?.error === 'rights'
      ? 'on-rights-error-response'
      : super.errorKey(error);
  }

  async send() {
    const data = { ...this.getValue(), documents: this.options.documentsIds };
    const url = getQivRestUrl('/capitalized-documents/advanced-recommendation');
    // The request stands outside the try, so its failure rejects send. Once it has succeeded, an
    // answer that cannot be parsed no longer counts as a failure.
    const answer = await change<string>(url, { data, isNamed: true, isUnread: true });
    try {
      return (JSON.parse(answer) as { unreached?: string }).unreached;
    } catch {
      // Not every platform has something to say.
      return undefined;
    }
  }

  private async loadPresets(): Promise<void> {
    const url = getQivRestUrl('/newsletters/getAdvancedRecommendation');
    // Comes before the first await, so the subject does not wait for the presets.
    this.fillSubject();
    // What he chose last time is a convenience: the form is complete without it.
    const presets = await ask<Partial<Presets>>(url, { isNamed: true }).catch(() => null);
    // A failure here is not caught: it ends the method and leaves sender and message as they are.
    const user = await mainChannel.request('store:user:getCurrent');
    const { preferences, mode, recommendation_message: message } = presets?.presentation ?? {};
    this.fill({
      sender: preferences?.sender || user.get('email'),
      message: message || t(`${TEXTS}.default-message`),
    });
    // Cannot go through fill, which would skip this field because it already holds "summary".
    const displayMode = preferences?.displayMode || mode;
    // Another choice than the first one is the user's own.
    if (displayMode && !this.isDestroyed() && this.getValue('displayMode') === 'summary')
      this.setValue({ displayMode });
  }

  private fillSubject(): void {
    const { documentsIds } = this.options;
    const fill = (recommendationSubject: string) =>
      this.fill({ subject: t(`${TEXTS}.default-subject`, { recommendationSubject }) });
    // For several documents the subject gives their number, such as "3 documents", and the titles
    // are listed above the form. A single document puts its title in the subject, once it is
    // loaded.
    if (documentsIds.length > 1) {
      fill(`${documentsIds.length} documents`);
      mainChannel.request('store:capitalized-document:getCollection', {
        docList: documentsIds,
        httpFetchMethod: 'POST',
        context: this,
        // Follows the order of documentsIds, not that of the collection, and drops documents that
        // were not found or have no title.
        success: (documents) =>
          this.showTitles(documentsIds.flatMap((id) => documents.get(id)?.get('title') ?? [])),
      });
    } else {
      mainChannel.request('store:capitalized-document:getItem', {
        id: documentsIds[0]!,
        context: this,
        success: (document) => fill(document.get('title')),
      });
    }
  }

  private showTitles(titles: readonly string[]): void {
    const list = html`<ul class="document-titles" tabindex="0">
      ${titles.map((title) => html`<li>${title}</li>`)}
    </ul>`;
    this.el.insertAdjacentHTML('afterbegin', list.text);
  }

  /** What the user has written meanwhile stays. */
  private fill(values: Values): void {
    if (this.isDestroyed()) return;
    // Emptiness is checked when the values arrive: if the sender is typed and the message is not,
    // only the message is set.
    this.setValue(Object.fromEntries(Object.entries(values).filter(([name]) => !this.getValue(name))));
  }
}
