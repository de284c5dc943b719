/*
 * Checks which texts and which button an empty state shows, depending on its options, the screen
 * size and the reader's rights. The general view is tested by a table of cases; the widget's view
 * is tested first without and then with the right to edit. Screen size and configuration are
 * global, so the tests set them before they create a view.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import EmptyStateView, { type EmptyStateOptions } from './empty-view.view';
import EmptyWidgetView from './empty-widget.view';

const onPhone = (isPhone: boolean) => vi.spyOn(App, 'isMobileSize').mockReturnValue(isPhone);
// No translations are passed, which is why the tests compare keys instead of sentences.
beforeEach(() => i18next.init({ lng: 'en', ns: ['main', 'harrowby'] }));
afterEach(() => {
  // The widget test grants a right through this global object, which would otherwise carry over to
  // later tests.
  App.qivConfig = {};
});

/**
 * Reduces a view to what a reader perceives. The accessible name of the button wins over its text,
 * and without a button the result is undefined.
 */
const seen = ({ el }: EmptyStateView) => ({
  texts: [...el.querySelectorAll('h2, p, b')].map(({ textContent }) => textContent),
  button:
    el.querySelector('button')?.getAttribute('aria-label') ?? el.querySelector('button')?.textContent.trim(),
});

// The columns are the name of the case, the options, whether it is a phone, the expected texts and
// the expected button. A row without the last expects no button; on a phone, `hideButtonOnMobile`
// puts a text in its place.
it.each<[string, EmptyStateOptions, boolean, string[], string?]>([
  ['an action', { buttonCallback() {} }, true, ['title.MyTopics', 'label.MyTopics'], 'button.MyTopics'],
  ['no action', {}, true, ['title.MyTopics', 'label.MyTopics']],
  [
    'no rights',
    { buttonCallback() {}, hasRights: false },
    false,
    ['title-norights.MyTopics', 'label-norights.MyTopics'],
  ],
  [
    'an action for larger screens',
    { buttonCallback() {}, hideButtonOnMobile: true },
    true,
    ['title.MyTopics', 'label.MyTopics', 'button-mobileNoButton.MyTopics'],
  ],
  ['no message', { showMessage: false }, false, []],
])('an empty state with %s', (_case, options, isPhone, texts, button) => {
  onPhone(isPhone);
  const view = new EmptyStateView({ type: Consts.TYPE_MY_TOPICS, ...options }).render() as EmptyStateView;
  expect(seen(view)).toEqual({
    texts: texts.map((text) => `main:emptyViews.${text}`),
    button: button && `main:emptyViews.${button}`,
  });
});

it('an empty widget leads those who may edit it to its configuration', () => {
  onPhone(false);
  const model = new Widget({ id: 5, category: Consts.WIDGET_CATEGORY_DOCS });
  // Replaced by an empty function, so that the click at the end is recorded without opening a
  // configuration.
  const edit = vi.spyOn(model, 'onClickEdit').mockImplementation(() => {});
  expect(seen(new EmptyWidgetView({ model }).render() as EmptyStateView)).toEqual({
    texts: ['main:emptyViews.title.default', 'main:emptyViews.label.default'],
  });

  App.qivConfig = { rights: { userRights: { space: { edit: true } } } };
  const heard = vi.fn();
  // Added before the view is shown, because the event is sent while that happens. Listening on the
  // body works as the region's element is attached inside it.
  document.body.addEventListener(Events.VIEW_RENDERED, (event) => heard((event as CustomEvent).detail));
  const view = new EmptyWidgetView({ model });
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(view);
  expect(heard).toHaveBeenCalledExactlyOnceWith({ viewId: view.cid });
  expect(seen(view)).toEqual({
    texts: ['harrowby:empty-widgets.docs.title', 'harrowby:empty-widgets.docs.label'],
    button: 'main:widget.configure',
  });
  view.el.querySelector('button')!.click();
  expect(edit).toHaveBeenCalledOnce();
});
