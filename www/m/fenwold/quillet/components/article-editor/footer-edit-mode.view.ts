/*
 * Keeps the right button under the editor in step with the text. Clicks on blocks and finished
 * removals arrive over ventChannel; each updates the count or the flag, and the button is then
 * built anew from both. Removal is left to the clean callback, while saving goes out as events.
 */
import { Consts } from '@/consts';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { Footer, FooterBtn, type FooterBtnOptions } from '@/fenwold/quillet/components/footer/footer.view';

/** Below the editor: cancel, and either the removal of what is marked or the saving of what is left. */
export default class FooterEditMode extends Footer<{
  isValidated: boolean;
  clean(): void;
  leave(): void;
}> {
  declare private selectedBlocks: number;
  /**
   * Nothing sets it back, so one removal is enough to keep saving open.
   */
  declare private deletedBlocks: boolean;

  initialize() {
    this.selectedBlocks = 0;
    this.deletedBlocks = false;
    this.listenTo(ventChannel, Events.CONTENT_BLOCK_CLICKED, ({ selected }: { selected: unknown[] }) => {
      this.selectedBlocks = selected.length;
      this.buildRightButton();
    });
    this.listenTo(ventChannel, Events.ARTICLE_CLEANED, () => {
      this.selectedBlocks = 0;
      this.deletedBlocks = true;
      this.buildRightButton();
      // The button that was pressed has just been replaced, so the focus moves on to the new one.
      this.getChildView('right')?.el.focus();
    });
  }

  buildLeftButton(): void {
    const label = 'quillet:articleViewerFooter.cancelEdition';
    const callbackFunction = this.options.leave;
    this.showChildView('left', new FooterBtn({ label, color: 'edit', callbackFunction }));
  }

  buildRightButton(): void {
    const clean = {
      label: 'quillet:articleViewerFooter.cleanText',
      color: 'edit',
      callbackFunction: this.options.clean,
    };
    // With two blocks marked it offers the removal; once they are cut the count is 0 and the flag
    // true, so saving is enabled. Unmarking both without a removal gives a disabled save.
    this.showChildView('right', new FooterBtn(this.selectedBlocks > 0 ? clean : this.describeSave()));
  }

  /** Saving validates. */
  private describeSave(): FooterBtnOptions {
    const save = { disabled: !this.deletedBlocks, callbackFunction: () => this.save() };
    if (this.options.isValidated)
      return { ...save, label: 'quillet:articleViewerFooter.saveEdition', color: 'edit' };
    return {
      ...save,
      label: 'quillet:articleViewerFooter.saveEditionAndValidate',
      icon: Consts.ARTICLE_VALIDATED_ICON,
      color: `edit ${Consts.ARTICLE_VALIDATED}`,
    };
  }

  private save(): void {
    // Goes first, so that the navbar counts as processing when ARTICLE_EDITED makes it draw its
    // eraser again.
    ventChannel.trigger(Events.ARTICLE_PROCESS);
    ventChannel.trigger(Events.ARTICLE_EDITED, { model: this.model });
  }
}
