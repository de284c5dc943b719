/*
 * Renders the model's text, styles it with the model's class and destroys itself once LIFETIME has
 * run out.
 */
import { html } from '@/lib/html';
import { View, type Model } from '@/lib/mvc';

const LIFETIME = 2000;

/** Says in passing what has become of a document. */
export default class NotificationView extends View<object, Model<{ notifClass: string; text: string }>> {
  className() {
    return 'notification-content on-dark';
  }

  template() {
    return html`${this.model.get('text')}`;
  }

  onRender() {
    // classList.add throws on an empty string or on one with spaces, so notifClass has to be a
    // single class name.
    this.el.classList.add(this.model.get('notifClass'), 'moving');
    this.runLater(() => this.destroy(), LIFETIME);
  }
}
