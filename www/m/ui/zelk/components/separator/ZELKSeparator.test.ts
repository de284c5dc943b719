/*
 * Checks that classes follow the props both at creation and after setProp, while "mine" stays. The
 * common prefix is cut from the names, which leaves two spaces where the base class stood.
 */
import { expect, it } from 'vitest';
import { ZELKSeparator } from './ZELKSeparator';

it('has the classes of its props and keeps those of others', () => {
  const el = document.createElement('div');
  for (const name of ['spaced', 'dark', 'vertical', 'inset']) el.setAttribute(name, '');
  el.className = 'mine';
  const separator = new ZELKSeparator({ el });
  const classes = () => el.className.replaceAll('zelk-separator', '');
  expect(classes()).toBe('mine  --dark --spaced --inset --vertical self-stretch');
  separator.setProp({ vertical: false, inset: 'item', color: 'primary', dark: false });
  expect(classes()).toBe('mine  bg-primary --spaced --item-inset --horizontal');
});
