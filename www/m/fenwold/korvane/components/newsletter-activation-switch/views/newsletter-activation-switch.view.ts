import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import { sendGuarded } from '@/ui/core/input-guard';
import MdSwitch from '@/ui/switch/md-switch.behavior';

interface ActivationSwitchOptions {
  newsletterId: Id;
  /** Also "0" and "1". */
  state: unknown;
}

/** Starts and stops the sending of an automatic newsletter. */
export default class NewsletterActivationSwitchView extends View<ActivationSwitchOptions> {
  declare matSwitch: MdSwitch;

  tagName() {
    return 'label';
  }

  behaviors() {
    return { MdSwitch };
  }

  initialize() {
    this.show(this.options.state);
  }

  template() {
    return undefined;
  }

  onRender() {
    this.$('input').attr('aria-label', t('korvane:newsletter-admin.activated'));
  }

  onStateChange(_switch: MdSwitch, isActivated: unknown) {
    if (typeof isActivated !== 'boolean') return;
    const { newsletterId: id } = this.options;
    const saving = mainChannel.request('store:newsletter:update', { id, data: { isActivated } });
    // Of two changes under way, the server might take the first one last.
    holdFor(sendGuarded(saving), [this.el]).catch(() => this.show(!isActivated));
  }

  /** As a record, so that it isn't taken for the user's doing. */
  private show(state: unknown): void {
    this.matSwitch.mdModel.set({ state: { state } });
  }
}
