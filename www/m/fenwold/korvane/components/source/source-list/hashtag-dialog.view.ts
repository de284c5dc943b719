/*
 * Shows a hashtag field with a line for problems below it and hands the choice to the save
 * function from the options. A text from save keeps the dialog open and is shown; no text means
 * success and closes it.
 */
import HashtagListView from '@/corvex/components/autocomplete-list/views/tag/hashtag-list.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import InputGuard from '@/ui/core/input-guard';
import type Dialog from '@/ui/Dialog/Dialog.view';

interface HashtagDialogOptions {
  /** Answers why the hashtags weren't saved, if they weren't. */
  save(hashtags: Id[]): Promise<string | undefined>;
}

/** The hashtags to give to several sources. A refusal leaves them in the field. */
export default class HashtagDialogView extends View<HashtagDialogOptions> {
  declare parentDialog?: Dialog;
  declare tagComponent: HashtagListView;

  regions() {
    return { field: '.js-field' };
  }

  template() {
    return html`<div class="js-field"></div>
      <p class="source-hashtag-dialog__problem js-problem" role="alert"></p>`;
  }

  onRender() {
    this.tagComponent = this.showChildView('field', new HashtagListView({ expandedSearch: true }));
    // A problem belongs to the choice it was told for, so it goes as soon as that choice changes.
    this.listenTo(this.tagComponent.getValue(), 'update', () => this.$('.js-problem').text(''));
    // The guard asks whether hashtags have been chosen that closing would lose.
    this.own(new InputGuard(this.el, () => this.tagComponent.export().length > 0));
  }

  async onSubmit(): Promise<void> {
    const hashtags = this.tagComponent.export();
    // An empty choice never reaches save; it is answered with a hint in the same place as a
    // refusal.
    const problem =
      hashtags.length > 0
        ? await this.options.save(hashtags)
        : t('korvane:cairnel:sourceList.choose-hashtag');
    if (!problem) return this.parentDialog?.close();
    this.$('.js-problem').text(problem);
    this.trigger('errors');
  }
}
