import { expect, it, vi } from 'vitest';
import Newsletter from '@/corvex/models/newsletter.model';
import { i18next } from '@/lib/i18n';
import ButtonToggleView from './button-toggle.view';

it('shows what is, and under the pointer what a click would do about it', async () => {
  await i18next.init({ lng: 'en', ns: ['harrowby'] });
  const model = new Newsletter({ id: 1, isSubscribed: true });
  const toggle = vi.spyOn(model, 'toggleSubscribe').mockImplementation(() => {});
  const { el } = new ButtonToggleView({ model, noShadow: true }).render();
  const look = () => [
    el.textContent.trim().split('.').at(-1),
    /btn-(primary|default)/.exec(el.className)?.[1],
  ];
  expect([look(), el.classList.contains('shadow-0')]).toEqual([['subscribed', 'primary'], true]);
  el.dispatchEvent(new MouseEvent('mouseenter'));
  expect(look()).toEqual(['unsubscribe', 'primary']);
  el.click();
  expect(toggle).toHaveBeenCalledOnce();
  model.set('isSubscribed', false);
  expect(look()).toEqual(['subscribe', 'default']);
});
