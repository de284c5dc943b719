/*
 * Follows one toggle button through its looks, using a small model that supplies texts, attribute
 * name and callback. The button redraws on model changes and on pointer events, so the test only
 * changes those and reads the result.
 */
import { expect, it, vi } from 'vitest';
import { Model } from '@/lib/mvc';
import ButtonToggleView from './button-toggle.view';

const toggle = vi.fn();

class Topic extends Model<{ id: number; isFollowed: boolean }> {
  getToggleButtonAttributeName() {
    return 'isFollowed';
  }

  getToggleButtonOnText() {
    return 'Follow';
  }

  getToggleButtonOffText() {
    return 'Unfollow';
  }

  getToggleButtonFollowingText() {
    return 'Following';
  }

  getToggleButtonCallback({ type }: Event) {
    toggle(this.id, type);
  }
}

it('names the state of its model, and under the pointer what a click would do', () => {
  const model = new Topic({ id: 3, isFollowed: false });
  // The option wins over the model's own "Following"; the other texts come from the model.
  const { el } = new ButtonToggleView({ model, followingText: 'On my list' }).render();
  const look = () => [el.textContent.trim(), el.classList.contains('btn-primary')];
  expect(look()).toEqual(['Follow', false]);
  el.click();
  expect(toggle).toHaveBeenCalledWith(3, 'click');
  model.set({ isFollowed: true });
  expect(look()).toEqual(['On my list', true]);
  el.dispatchEvent(new MouseEvent('mouseenter'));
  expect(look()).toEqual(['Unfollow', true]);
  // The pointer is still over the button, but hovering matters only while the attribute is set.
  model.set({ isFollowed: false });
  expect(look()).toEqual(['Follow', false]);
});
