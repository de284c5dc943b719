/*
 * Checks against the browser's real history that "back" and "forward" close covers one at a time,
 * pass over what has closed already, and otherwise lead to the neighbouring place. The helpers
 * play the user: `goTo` presses and adds a place, `open` registers a cover, and `walk` moves
 * through the entries. The tests share one history and one list of covers in `./steps`, so a cover
 * left open would disturb the next test. Outcomes are read from the `goBack` mocks, from `reached`
 * and from the current entry.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { mainChannel, uiChannel } from '@/message-channels';
import {
  addStep,
  closeCover,
  coverPage,
  forgetLooks,
  leavePlace,
  noteLook,
  noteStep,
  readLook,
} from './steps';

/**
 * Long enough for the zero-delay timer that adds a cover's entry, and for a history move, which
 * ends asynchronously.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 30));
const press = () => document.body.click();

/** The places that the page heard of, as its application does. */
let reached: unknown[] = [];
// The imports run first, so the listener in `./steps` comes before this one and can keep moves
// within a place from it.
window.addEventListener('popstate', ({ state }) => reached.push((state as { name?: string } | null)?.name));

async function goTo(name: string): Promise<void> {
  press();
  addStep({ name });
  await settle();
}

async function walk(delta: number): Promise<void> {
  window.history.go(delta);
  // One move may set off another, since the popstate listener itself calls `back` or `forward`.
  // The second wait is for that one.
  await settle();
  await settle();
}

/** Something that closes when "back" reaches it. */
function open(name: string, goBack = () => true as boolean | Promise<boolean>) {
  const cover = { name, goBack: vi.fn(goBack), close: () => {} };
  // `coverPage` needs the object before it can give the closing function, hence the empty `close`
  // until here.
  cover.close = coverPage(cover);
  return cover;
}

beforeEach(async () => {
  // Print mode from an earlier test would keep covers from getting an entry.
  mainChannel.stopReplying();
  await goTo('home');
  await goTo('topic');
  reached = [];
});

it('closes one thing with each "back", and then leads to the place before', async () => {
  press();
  const [document, picture] = [open('document'), open('picture')];
  // Both covers share the second entry of "topic". With the picture closed, the browser goes
  // forward to that entry again, ready for the document.
  await walk(-1);
  expect([picture.goBack.mock.calls.length, document.goBack.mock.calls.length]).toEqual([1, 0]);
  await walk(-1);
  expect([picture.goBack.mock.calls.length, document.goBack.mock.calls.length]).toEqual([1, 1]);
  expect(reached).toEqual([]);
  await walk(-1);
  expect(reached).toEqual(['home']);
});

it('what stands in a tab is left alone while another tab shows', async () => {
  const element = document.createElement('div');
  let isShown = true;
  element.checkVisibility = () => isShown;
  const goBack = vi.fn(() => true);
  press();
  const close = coverPage({ goBack, element });
  isShown = false;
  expect(closeCover()).toBe(false);
  // Reaches the first entry of "topic", finds no cover in sight and goes on to "home" by itself.
  await walk(-1);
  expect([goBack.mock.calls.length, reached]).toEqual([0, ['home']]);
  isShown = true;
  expect(closeCover()).toBe(true);
  close();
});

it('passes over the step of what has closed in another way, whatever came after it', async () => {
  press();
  const dialog = open('dialog');
  dialog.close();
  const again = open('dialog');
  again.close();
  await goTo('search');
  // The entries are home, topic, topic', search. The first step back stops at topic'; the second
  // reaches topic, the same place, and goes on to home.
  await walk(-1);
  await walk(-1);
  expect(reached).toEqual(['topic', 'home']);
  await walk(1);
  await walk(1);
  expect(reached).toEqual(['topic', 'home', 'topic', 'search']);
  expect(dialog.goBack).not.toHaveBeenCalled();
});

it('stays with what its user doesn’t want to leave, also while he is asked', async () => {
  press();
  let answer: (isClosed: boolean) => void;
  const form = open('form', () => {
    const question = open('question');
    // The question must be gone before the next "back", or it would be the top cover instead of
    // the form.
    return new Promise<boolean>((resolve) => (answer = resolve)).finally(question.close);
  });
  await walk(-1);
  answer!(false);
  await settle();
  await walk(-1);
  expect([form.goBack.mock.calls.length, reached]).toEqual([2, []]);
  answer!(true);
  await settle();
  // After "back", only a plain `true` removes a cover. A promised answer leaves that to the one
  // who opened it.
  form.close();
  await walk(-1);
  expect(reached).toEqual(['home']);
});

it('keeps the address and the notes that the page had last', async () => {
  window.history.replaceState(window.history.state, '', '#all');
  press();
  open('filters');
  window.history.replaceState(window.history.state, '', '#some');
  // Also records "#some" as the page's address. The first entry still has "#all" and takes over
  // address and notes when "back" reaches it.
  noteStep({ scrollTop: 300 });
  const heard = vi.fn();
  window.addEventListener('hashchange', heard);
  await walk(-1);
  expect([window.location.hash, window.history.state, heard.mock.calls]).toEqual([
    '#some',
    expect.objectContaining({ name: 'topic', scrollTop: 300 }),
    [],
  ]);
});

it('forgets how a widget was left, with all its parts, and no other one', () => {
  const parts = ['chart 5', 'graphic #gis_widget_5', 'chart 15'];
  for (const part of parts) noteLook(part, 'left');
  // The last piece after a space or "_" must equal the id: "graphic #gis_widget_5" ends with "5",
  // "chart 15" with "15".
  forgetLooks(5);
  expect(parts.map((part) => readLook(part))).toEqual([undefined, undefined, 'left']);
});

it('leads to the address that the page had last, whoever passed over the first entry on his way back', async () => {
  window.history.replaceState(window.history.state, '', '#new');
  press();
  open('dialog').close();
  window.history.replaceState(window.history.state, '', '#saved');
  uiChannel.trigger('page:address');
  const back = vi.spyOn(window.history, 'back');
  const passed: string[] = [];
  back.mockImplementation(() => {
    passed.push(window.location.hash);
    // Calling `back` here would only run this mock again.
    window.history.go(-1);
  });
  await walk(-1);
  back.mockRestore();
  expect([reached, passed]).toEqual([['home'], ['#saved']]);
});

it('gives a step to what stays open over another place', async () => {
  press();
  const panel = open('panel');
  // The panel is still open, so "search" gets a second entry as well, once the timer has run.
  await goTo('search');
  await walk(-1);
  expect([panel.goBack.mock.calls.length, reached]).toEqual([1, []]);
  await walk(-1);
  expect(reached).toEqual(['topic']);
});

it('adds no step before the user has done something, and none on paper', async () => {
  // Going back clears the press that `goTo` made, so the notice opens before any new act.
  await walk(-1);
  const { length } = window.history;
  const notice = open('notice');
  expect(window.history.state).toEqual({ name: 'home' });
  press();
  await settle();
  expect(window.history.state).toMatchObject({ isCover: true });
  notice.close();

  await goTo('paper');
  mainChannel.reply('states:isInPrintMode', () => true);
  open('dialog').close();
  // The notice's entry took the place of "topic", which lay ahead, so the length stayed the same.
  // Only "paper" adds one.
  expect([window.history.state, window.history.length]).toEqual([{ name: 'paper' }, length + 1]);
});

it('closes everything before another place shows, unless its user stays', async () => {
  press();
  expect(leavePlace()).toBeUndefined();
  const [form, panel] = [open('form', () => false), open('panel')];
  // The panel lies on top and closes first; then the form refuses. The next attempt therefore
  // finds the form alone.
  expect(await leavePlace()).toBe(false);
  form.goBack.mockReturnValue(true);
  expect(await leavePlace()).toBe(true);
  expect(panel.goBack).toHaveBeenCalledTimes(1);

  const dialog = open('dialog');
  mainChannel.reply('states:confirmLeaving', () => Promise.resolve(false));
  // A refused question ends the attempt before any cover is asked to close.
  expect([await leavePlace(), dialog.goBack.mock.calls]).toEqual([false, []]);
  dialog.close();
});
