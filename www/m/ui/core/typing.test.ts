/*
 * Sends synthetic key events into a body that each test builds anew, and checks which of them
 * still reach listeners on the document as commands. Keys that don't get through are either
 * dropped or come out as text through a stubbed `document.execCommand`. Listeners on the document
 * outlive their test, so each test collects into an array of its own. The order of press, promise
 * and focus is what is being tested, and zero timeouts or fake clocks let waiting work run in
 * between.
 */
import { expect, it, vi } from 'vitest';
import { afterTyping, dropTyping, keepTypingFromAnswering } from './drop-typing';
import { holdFor } from './hold';
import { noteLeaving, openLate } from '@/lib/navigation/leaving';
import { isTyped, typeAhead } from '@/lib/typing';
import confirmed from '@/ui/Dialog/confirmed';

it.each([
  ['<input>', true],
  ['<input type="checkbox">', false],
  ['<select></select>', true],
  ['<div contenteditable="true"><b></b></div>', true],
  ['<button></button>', false],
])('a key pressed in %s is typed: %s', (markup, expected) => {
  document.body.innerHTML = markup;
  let answer: boolean | undefined;
  // `once` takes the listener away after its row, and dispatching is synchronous, so the answer is
  // there for the check below.
  document.addEventListener('keydown', (event) => (answer = isTyped(event)), { once: true });
  // The last element in document order is the innermost one here: for the rich text that is the
  // `<b>`, so an editable ancestor has to count too.
  const [last] = [...document.querySelectorAll('body *')].reverse();
  last!.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }));
  expect(answer).toBe(expected);
});

// 229 is the `keyCode` that browsers report for a keydown which an input method is handling. The
// keyup carries no such mark, yet the one that belongs to such a keydown must stay unheard as
// well: of three presses only the last, with 13, leaves its pair.
it('keys that choose a letter while it is put together are no commands', () => {
  document.body.innerHTML = '<input>';
  const commands: string[] = [];
  for (const type of ['keydown', 'keyup'] as const)
    document.addEventListener(type, ({ key }) => commands.push(`${type} ${key}`));
  const press = (key: string, keyCode: number) => {
    const options = { key, bubbles: true };
    const input = document.querySelector('input')!;
    input.dispatchEvent(new KeyboardEvent('keydown', { ...options, keyCode }));
    input.dispatchEvent(new KeyboardEvent('keyup', options));
  };
  press('Enter', 229);
  press('Escape', 229);
  press('Enter', 13);
  expect(commands).toEqual(['keydown Enter', 'keyup Enter']);
});

it('letters that come before a form does are no commands', async () => {
  document.body.innerHTML = '<button></button><input><a href="#next"></a>';
  document.querySelector('button')!.focus();
  const commands: string[] = [];
  document.addEventListener('keydown', ({ key }) => commands.push(key));
  const press = (selector: string, key: string) =>
    document.querySelector(selector)!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  let show = () => {};
  const open = vi.fn<() => void>();
  // The promise's executor runs at once, so `show` already belongs to the newest request when
  // `ask` returns.
  const ask = () => openLate(new Promise<void>((resolve) => (show = resolve)), open);
  let opening = ask();
  // Of these only Tab gets through, as it moves the focus and enters nothing. The `i` in the input
  // passes too, and on the link `e` is held while Enter is not.
  for (const key of ['e', 'Delete', 'Tab', 'Enter']) press('button', key);
  press('input', 'i');
  // The next button, which he has gone on to, is pressed by them.
  for (const key of ['e', 'Enter']) press('a', key);
  show();
  await opening;
  // One turn of the timers, so that the `e` pressed next comes after the opening is wholly over
  // and counts again.
  await new Promise((resolve) => setTimeout(resolve));
  press('button', 'e');
  expect(commands).toEqual(['Tab', 'i', 'Enter', 'e']);
  expect(open).toHaveBeenCalledOnce();

  // Whoever has gone on gets no form, and gives the next page his commands.
  opening = ask();
  // The request is still pending when `n` is pressed: leaving alone gives the keys back, and the
  // late `show` must not raise the count of `open`.
  noteLeaving();
  press('button', 'n');
  show();
  await opening;
  expect(commands.at(-1)).toBe('n');
  expect(open).toHaveBeenCalledOnce();

  // Nor does it come over a question, which takes its own keys meanwhile.
  opening = ask();
  document.querySelector('button')!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  // Not awaited, since nobody answers the question in this test.
  void confirmed({ title: 'Leave?' });
  press('button', 'Enter');
  show();
  await opening;
  expect(commands.at(-1)).toBe('Enter');
  expect(open).toHaveBeenCalledOnce();

  // Whoever has asked for something else gets that alone, whichever comes first.
  const former = ask();
  // Kept before the next `ask` overwrites `show`, so that the two requests can be settled in
  // reverse order. The count goes from 1 to 2: one of them opens, not both.
  const showFormer = show;
  opening = ask();
  show();
  showFormer();
  await Promise.all([former, opening]);
  expect(open).toHaveBeenCalledTimes(2);
});

// An empty field gets the text in one piece: S, o, k, Backspace leave "So", then l, a, r make
// "Solar", and Enter adds nothing. A field that already holds "Wind" is left as it is.
it.each([
  ['', ['Solar']],
  ['Wind', []],
])('letters that come before a form does go to its field, which holds "%s"', async (value, expected) => {
  document.body.innerHTML = '<button></button><input>';
  const written: unknown[] = [];
  // `push` returns the new length, so the stub records the text and answers true, as a command
  // that has worked does.
  document.execCommand = (_command, _ui, text) => written.push(text) > 0;
  const press = (keys: string[]) => {
    for (const key of keys)
      document.querySelector('button')!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  };
  // Its code comes first, and then what it shows.
  const code = typeAhead(Promise.resolve());
  press(['S', 'o', 'k', 'Backspace']);
  await code;
  const content = typeAhead(Promise.resolve());
  press(['l', 'a', 'r', 'Enter']);
  await content;
  const field = document.querySelector('input')!;
  // The value is set before the focus, so that whatever reacts to the focus finds the field
  // already filled.
  field.value = value;
  field.focus();
  await new Promise((resolve) => setTimeout(resolve));
  expect(written).toEqual(expected);
});

it('letters that follow another press go to what that opens, while the first is still on its way', async () => {
  document.body.innerHTML = '<button></button><input>';
  const written: unknown[] = [];
  document.execCommand = (_command, _ui, text) => written.push(text) > 0;
  const type = (text: string) => {
    for (const key of text)
      document.querySelector('button')!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  };
  // Never settles, so awaiting it would hang the test. It stands for the first press, whose answer
  // is still on its way.
  void typeAhead(new Promise(() => {}));
  type('So');
  // The new press parts the two texts: "So" belonged to the first and must not turn up in front of
  // "Wind".
  document.querySelector('button')!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  const second = typeAhead(Promise.resolve());
  type('Wind');
  await second;
  document.querySelector('input')!.focus();
  await new Promise((resolve) => setTimeout(resolve));
  expect(written).toEqual(['Wind']);
});

// `heard` takes inserted texts and keys alike, so it shows their order. S appears once, as text
// and not also as a key, and before the `o` that was pressed without waiting for a timer. Enter on
// the button gets through just as promptly.
it('a key that follows at once on what has opened is for that, after what was typed until then', async () => {
  document.body.innerHTML = '<button></button><input>';
  const heard: unknown[] = [];
  document.execCommand = (_command, _ui, text) => heard.push(text) > 0;
  document.addEventListener('keydown', ({ key }) => heard.push(key));
  const press = (key: string) =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  const opening = typeAhead(Promise.resolve());
  press('S');
  await opening;
  document.querySelector('input')!.focus();
  press('o');
  await new Promise((resolve) => setTimeout(resolve));
  const question = typeAhead(Promise.resolve());
  await question;
  document.querySelector('button')!.focus();
  press('Enter');
  expect(heard).toEqual(['S', 'o', 'Enter']);
});

it('letters that are typed on while a text is being sent are no commands', async () => {
  document.body.innerHTML = '<form><input></form><button></button>';
  const commands: string[] = [];
  document.addEventListener('keydown', ({ key }) => commands.push(key));
  const press = (element: Element, key: string) =>
    element.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  document.querySelector('input')!.focus();
  let end = () => {};
  // Only the form is held: Enter on the button outside it remains a command.
  const sending = holdFor(new Promise<void>((resolve) => (end = resolve)), [document.querySelector('form')!]);
  press(document.activeElement!, 'e');
  press(document.querySelector('button')!, 'Enter');
  // Without `cancelable`, `preventDefault` would have no effect and the check below could not
  // succeed.
  const again = new MouseEvent('mousedown', { bubbles: true, cancelable: true });
  document.querySelector('form')!.dispatchEvent(again);
  // Else the browser would give the focus to what lies around the form.
  expect(again.defaultPrevented).toBe(true);
  press(document.activeElement!, 'e');
  end();
  await sending;
  press(document.body, 'n');
  expect(commands).toEqual(['Enter', 'n']);
});

// Each key comes 900 ms after the one before and is still dropped, so a dropped key starts the
// wait anew. `n` comes 1100 ms after the `x` and is heard.
it('letters that are typed on once a text has closed are no commands, until the user pauses', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<button></button>';
  const button = document.querySelector('button')!;
  const commands: string[] = [];
  document.addEventListener('keydown', ({ key }) => commands.push(key));
  const press = (key: string) => button.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  button.focus();
  dropTyping();
  for (const key of ['t', 'e', 'x']) {
    press(key);
    await vi.advanceTimersByTimeAsync(900);
  }
  await vi.advanceTimersByTimeAsync(200);
  press('n');
  // Real timers return before the check, so that a failure doesn't leave the fake clock to later
  // tests.
  vi.useRealTimers();
  expect(commands).toEqual(['n']);
});

it.each(['button', 'select'])(
  'letters that are meant for a rich text press no %s that opens meanwhile',
  async (name) => {
    document.body.innerHTML = `<div contenteditable="true"></div><${name}></${name}>`;
    const answers = vi.fn();
    document.querySelector(name)!.addEventListener('keydown', answers);
    const press = (selector: string) =>
      document
        .querySelector(selector)!
        .dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }));
    press('div');
    // The editor's own.
    window.dispatchEvent(new Event('keydown', { bubbles: true }));
    keepTypingFromAnswering();
    press(name);
    expect(answers).not.toHaveBeenCalled();
    // Whoever presses there has seen it.
    document.querySelector(name)!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    await Promise.resolve();
    press(name);
    expect(answers).toHaveBeenCalledOnce();
  },
);

// Writing at 0 and 900 ms keeps the message back until 1800, and the click then releases it
// without further delay. After a pause of 1000 ms the second message comes within the call itself,
// as no time passes before the check.
it('a message comes at once, yet not in the middle of a word', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input>';
  const write = (key = 'a') =>
    document.querySelector('input')!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  const tell = vi.fn<() => void>();
  write();
  // A capital follows.
  write('Shift');
  afterTyping(tell);
  await vi.advanceTimersByTimeAsync(900);
  write();
  await vi.advanceTimersByTimeAsync(900);
  expect(tell).not.toHaveBeenCalled();
  // Whoever presses something has stopped writing.
  for (const type of ['mousedown', 'mouseup', 'click'])
    document.body.dispatchEvent(new MouseEvent(type, { bubbles: true }));
  await vi.advanceTimersByTimeAsync(0);
  expect(tell).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(1000);
  afterTyping(tell);
  vi.useRealTimers();
  expect(tell).toHaveBeenCalledTimes(2);
});

it('an alert that has waited for a pause isn’t closed by the key with which the user writes on', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<textarea></textarea><button></button>';
  const answers = vi.fn();
  document.querySelector('button')!.addEventListener('keydown', answers);
  const press = (selector: string, key: string) =>
    document.querySelector(selector)!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  press('textarea', 'a');
  // The guard is itself what waits for the pause, so it starts only when the alert would show.
  afterTyping(keepTypingFromAnswering);
  await vi.advanceTimersByTimeAsync(1000);
  press('button', ' ');
  // Who has read it by then presses again, if nothing happens.
  await vi.advanceTimersByTimeAsync(700);
  press('button', 'Enter');
  expect(answers).not.toHaveBeenCalled();
  // Enter is held 700 ms after the space and gets through 1100 ms after it, though only 400 ms
  // after the held Enter. Unlike after `dropTyping`, a held key doesn't prolong the wait.
  await vi.advanceTimersByTimeAsync(400);
  press('button', 'Enter');
  vi.useRealTimers();
  expect(answers).toHaveBeenCalledOnce();
});
