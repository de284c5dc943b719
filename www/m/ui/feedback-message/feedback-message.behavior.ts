import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { WidgetState } from '@/ui/core/widget-state';

interface FeedbackState {
  feedbackType: string;
}

const ICONS: Record<string, string> = { success: 'check-1' };

/** A message that says how something ended. The attribute `feedback-type` names the kind. */
export default class MdFeebackMessage extends MdBaseBehavior<FeedbackState> {
  declare mdModel: WidgetState<FeedbackState>;

  preinitialize() {
    this.mdModel = new WidgetState({ feedbackType: 'success' });
  }

  initAttributesFromElement() {
    const feedbackType = this.el.getAttribute('feedback-type');
    if (feedbackType !== null) this.mdModel.set({ feedbackType }, { silent: true });
  }

  normalizeUiTemplate() {
    const icon = ICONS[this.mdModel.get('feedbackType')];
    if (icon && !this.el.querySelector('[md-feedback-message-icon]')) {
      const element = document.createElement('div');
      // The glyph's class at once: this element comes too late to be made an icon by its attribute.
      element.className = `mat-icon icon-${icon}`;
      element.toggleAttribute('md-feedback-message-icon');
      element.toggleAttribute('md-icon');
      this.el.prepend(element);
    }
    this.el.setAttribute('md-feedback-message', '');
    this.el.classList.add('mat-feedback-message');
  }

  updateViewFromModel() {
    const type = this.mdModel.get('feedbackType');
    if (type) this.el.classList.add(`mat-feedback-type-${type}`);
  }
}
