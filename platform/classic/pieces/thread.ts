/* A page of the contributions to a publication. Its controls call the thread object that the page has made. */
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { pictureAddress } from '../../core/picture';
import { words } from '../../core/words';
import type { Answer, Post } from '../../data/consultation';
import { answersTo, authorOf, lines, mayChange } from './consultation';
import { label } from './labels';
import { buttonBar, dateTime, iconButton } from './page';
import { js, script } from './script';

/**
 * It sets the number of pages, the page of a new contribution and the cut of the list alike.
 */
export const PER_PAGE = 20;

/** The script for the thread object of a publication. */
const threadOf = ({ id }: Post) => js`window.threads?.[${id}]`;

/**
 * Zero takes the singular text, as one does; the plural begins at 2.
 */
export const countOf = (call: Call, count: number) =>
  label(call, count < 2 ? 'conso_single_input' : 'conso_nb_inputs').replace('%s', String(count));

/**
 * The thread is script text already, so calls are joined to it with a plus; inserted through js it
 * would become a quoted string. As the text has an optional access, the whole call is skipped
 * where the page has no thread objects.
 */
function contribution(call: Call, thread: string, answer: Answer): Html {
  const { id, user, time, text } = answer;
  // False leaves the buttons for editing and deleting out, since the bar skips such entries.
  const own = mayChange(call, answer);
  // A user who is gone and one without a picture both get the icon.
  const avatar = call.table('users').get(user)?.avatar;
  return html`<div class="conso-entry conso-contribution">
    ${avatar ? html`<img class="conso-photo" src="${pictureAddress(avatar)}" alt="" />` : html`<span class="conso-photo"><i class="icon-user" aria-hidden="true"></i></span>`}
    <div>
      <b>${authorOf(call, answer)}</b> <span class="time">${dateTime(call, time)}</span>
      <div id="com_body_${id}" data-content-type="comment">${lines(text)}</div>
    </div>
    <div class="menu_actions">
      ${buttonBar([
        own && {
          label: label(call, 'conso_edit_input'),
          icon: 'pencil',
          look: 'icon',
          onclick: thread + js`.showEditDialog(${id}, ${text})`,
        },
        own && {
          label: label(call, 'main_delete'),
          icon: 'trash',
          look: 'icon',
          onclick: thread + js`.showDeleteDialog(${id})`,
        },
      ])}
      ${iconButton('icon-angle-up', label(call, 'space_minimize_this_item'), {
        id: `triangle_com_${id}`,
        class: 'open',
        'aria-expanded': 'true',
        onclick: thread + js`.toggleContribution(${id})`,
      })}
    </div>
  </div>`;
}

/** Changes don't name the order: it is that of the person's last look at a thread. */
const oldestFirst = new WeakMap<object, boolean>();

/** A contribution that has just been `added` is on the page that shows. */
export function threadPage(call: Call, post: Post, added?: Answer): Html {
  const { asked, user } = call;
  // This must come before the answers are read, so that a newly chosen order already holds for
  // this page. A request that doesn't name the order leaves the last choice alone.
  if (asked.has('chronological')) oldestFirst.set(user, asked.flag('chronological'));
  // The reversed list is a copy. Without a choice so far, the order is that of answersTo.
  const answers = oldestFirst.get(user) ? answersTo(call, post).toReversed() : answersTo(call, post);
  // Pages count from 0: 41 answers make 3 pages, so the last is 2. With no answers the result
  // would be -1, which is raised to 0.
  const last = Math.max(0, Math.ceil(answers.length / PER_PAGE) - 1);
  // The new answer is found by identity, so it must be the very object that the list holds; at
  // index 25 it is on page 1. Otherwise the page asked for is held to the last one: when 21
  // answers become 20, page 1 turns into page 0.
  const page = added
    ? Math.floor(answers.indexOf(added) / PER_PAGE)
    : Math.min(asked.number('page') ?? 0, last);
  const thread = threadOf(post);
  // Gives false beyond either end, so the first page has no button back and the last none onward.
  const turn = (to: number, key: string, icon: string) =>
    to >= 0 &&
    to <= last && {
      label: label(call, key),
      icon,
      look: 'icon' as const,
      onclick: `${thread}.setCurrentPage(${to}); ${thread}.display()`,
    };
  // The label names the order that a click leads to, not the one that shows.
  const order = oldestFirst.get(user)
    ? words('Newest first', 'Les plus récentes d’abord')
    : words('Oldest first', 'Les plus anciennes d’abord');
  // The script at the end tells the thread object which page was really drawn, as that may differ
  // from the one it asked for.
  return html`<div class="conso-bar">
      <h2>${countOf(call, answers.length)}</h2>
      ${buttonBar([
        turn(page - 1, 'conso_list_previous', 'chevron-left'),
        turn(page + 1, 'conso_list_next', 'chevron-right'),
        answers.length > 1 && {
          label: call.say(order),
          // What now comes first is what one asks for.
          onclick: `${thread}.setCurrentPage(0); ${thread}.inverseOrder(); ${thread}.display()`,
        },
        { label: label(call, 'event_question_reply'), look: 'main', onclick: `${thread}.showEditDialog(0)` },
      ])}
    </div>
    ${answers.slice(page * PER_PAGE, (page + 1) * PER_PAGE).map((answer) => contribution(call, thread, answer))}
    ${script(`${thread}?.setCurrentPage(${page})`)}`;
}
