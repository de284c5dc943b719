/*
 * Draws a contact card from the attributes of a widget: address, phones, mail with websites, and
 * social networks, each as an icon beside a list of lines. The template asks for the drawn parts
 * and, if there are none, leaves a placeholder that is replaced by the empty view after rendering.
 */
import EmptyWidgetView from '@/corvex/components/empty-view/empty-widget.view';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { html, safeUrl, type Html } from '@/lib/html';
import { addHttpIfneeded } from '@/lib/helpers-urls';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';

const ADDRESS = ['address1', 'address2', 'city', 'postalCode', 'country'] as const;
const NETWORKS = {
  facebookUrls: 'icon-brand-facebook',
  twitterUrls: 'icon-brand-twitter',
  linkedinUrls: 'icon-brand-linkedin',
  viadeoUrls: 'icon-users',
} as const;

type Lists = 'phones' | 'emails' | 'websites' | keyof typeof NETWORKS;
type ContactAttributes = WidgetAttributes &
  Partial<Record<(typeof ADDRESS)[number], string> & Record<Lists, string[]>>;

/**
 * With one argument the address is also the text, as for websites; networks show the stored text
 * and complete only the target.
 */
const link = (text: string, address = text) =>
  html`<a href="${safeUrl(address)}" target="_blank" rel="noopener noreferrer">${text}</a>`;

/** How to reach someone, on a card. */
export default class ContactInformationWidgetView extends WidgetContentView<ContactAttributes> {
  className() {
    return 'contact-widget';
  }

  regions() {
    return { empty: { el: '.contact-widget__empty', replaceElement: true } };
  }

  template() {
    const blocks = this.drawBlocks();
    return blocks.length > 0 ? html`${blocks}` : html`<div class="contact-widget__empty"></div>`;
  }

  onRender() {
    if (this.el.querySelector('.contact-widget__empty')) {
      this.showChildView('empty', new EmptyWidgetView({ model: this.model }));
    }
  }

  private drawBlocks(): Html[] {
    const { model } = this;
    // Missing and empty lines both become an empty list and vanish, so a card with only a city
    // gets one line.
    const address = ADDRESS.flatMap((name) => model.get(name) || []);
    // Gives a list of one block or of none, so that callers can spread or flatten it. An attribute
    // that is not set arrives as undefined and counts as no lines.
    const block = (icon: string, lines: readonly (string | Html)[] = []) =>
      lines.length > 0
        ? [
            html`<div class="contact-widget__block">
              <span class="icon ${icon}" aria-hidden="true"></span>
              <ul>
                ${lines.map((line) => html`<li>${line}</li>`)}
              </ul>
            </div>`,
          ]
        : [];
    const parts = [
      block('icon-location', address),
      block(
        'icon-phone',
        model.get('phones')?.map((phone) => html`<a href="tel:${phone}">${phone}</a>`),
      ),
      [
        ...block(
          'icon-mail',
          model.get('emails')?.map((mail) => html`<a href="mailto:${mail}">${mail}</a>`),
        ),
        ...block(
          'icon-earth',
          model.get('websites')?.map((site) => link(addHttpIfneeded(site))),
        ),
      ],
      Object.entries(NETWORKS).flatMap(([name, icon]) =>
        block(
          icon,
          model.get(name as Lists)?.map((address) => link(address, addHttpIfneeded(address))),
        ),
      ),
    ];
    // Empty parts go before the numbering, so a rule stands only between parts that are drawn:
    // phones and networks alone get one rule, not three.
    return parts
      .filter((part) => part.length > 0)
      .map((part, index) => html`${index > 0 && html`<hr />`}${part}`);
  }
}
