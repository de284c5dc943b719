/*
 * A button that flips between two looks and announces the new mode on the main channel. It reads
 * the app's mode once, when it is created, and from then on follows its own clicks.
 */
import App from '@/app';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import { ZELKBtn, type BtnProps } from '@/ui/zelk/components/btn/ZELKBtn';

/** Switches the portal between reading and configuring. */
export default class EditModeSwitchView extends ZELKBtn {
  declare private editMode: boolean;
  declare private label: string;

  preinitialize() {
    this.editMode = App.isInEditMode;
    this.label = t('harrowby:navbar.portal-config');
  }

  data(): Partial<BtnProps> {
    return { rounded: true, size: 'sm' };
  }

  onRender() {
    // The visible text is empty outside edit mode, so the title and the aria label carry the name
    // in both modes.
    this.el.title = this.label;
    this.el.setAttribute('aria-label', this.label);
    this.applyMode();
  }

  onClick() {
    this.editMode = !this.editMode;
    mainChannel.trigger('application:toggleEditMode', this.editMode);
    this.applyMode();
  }

  private applyMode(): void {
    const { editMode } = this;
    this.el.setAttribute('aria-pressed', String(editMode));
    // Each property is given in both modes, since one left out would keep its value from the mode
    // before.
    this.setProp({
      label: editMode ? this.label : '',
      icon: editMode ? '' : 'cog',
      'icon-right': editMode ? 'close' : '',
      round: !editMode,
      color: editMode ? 'primary' : '',
      flat: !editMode,
      unelevated: editMode,
    });
  }
}
