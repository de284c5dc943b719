/*
 * Checks icons made both ways: FontIcon by its constructor and setters, and md-icon through a view
 * whose behavior turns attributes into widgets.
 */
import { describe, expect, it } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import FontIcon from './FontIcon.view';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';

describe('icons', () => {
  it('made by code have their classes before they are drawn, and change them', () => {
    const icon = new FontIcon({ iconName: 'plus', styleType: 'danger', color: 'red' });
    expect(icon.el.className).toBe('icon icon-plus icon-danger');
    icon.setIconName('pencil');
    icon.setStyleType(null);
    // Glyph and style share the prefix "icon-", so each setter removes just its own former class:
    // icon-plus gives way to icon-pencil, then icon-danger goes.
    expect([icon.el.className, icon.el.style.color]).toEqual(['icon icon-pencil', 'red']);
    expect(() => new FontIcon({ iconName: null! })).toThrow('The icon name is required');
  });

  it('keep their tooltip when they are drawn again, and say it to those who can’t see', () => {
    const tooltip = new RichTooltip({ position: 'right', primaryHtml: '<b>Checked</b>' });
    // The second drawing must detach the tooltip first, or the view held in the options would be
    // destroyed.
    const icon = new FontIcon({ iconName: 'ok', tooltip }).render().render();
    expect(icon.el.querySelectorAll('.richTooltip')).toHaveLength(1);
    // The string is shown as text, so its tags end up in the label and no b element arises.
    expect([icon.el.ariaLabel, icon.el.querySelector('b')]).toEqual(['<b>Checked</b>', null]);
    icon.setTooltip(null);
    expect([icon.el.matches('.richTooltip_relativeWrapper'), tooltip.isDestroyed()]).toEqual([false, true]);
  });

  it('made from attributes take their name from the text', () => {
    class Screen extends View {
      behaviors() {
        return { AutoInstanciateUi };
      }
      template() {
        return html`<span md-icon color="accent"> search </span>`;
      }
    }
    const icon = new Screen().render().el.firstElementChild!;
    // The glyph's name is trimmed and then removed, or the word would stand beside the glyph.
    expect([icon.className, icon.childNodes.length]).toEqual(['mat-icon icon-search mat-accent', 0]);
  });
});
