/* What the consultation's pages, lists and widgets share. */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import type { Data } from '../../core/data';
import { html, type Html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { createConsultation, type DiscussionGroup, type Post } from '../../data/consultation';
import { nameOfPerson } from '../../domain/people';
import { label } from './labels';
import { buttonBar } from './page';
import { js } from './script';

const consultations = new WeakMap<Data, ReturnType<typeof createConsultation>>();

export function consultation({ data }: Call) {
  if (!consultations.has(data)) consultations.set(data, createConsultation(data.world));
  return consultations.get(data)!;
}

export const now = () => Math.floor(Date.now() / 1000);

/** A free text of the request. */
export const typed = ({ asked }: Call, name: string) => asked.texts(name)[0]?.trim() ?? '';

export const isMember = ({ user }: Call, group: DiscussionGroup) => group.users.includes(user.id);

/** Only its members see what is published in a private group. */
export const openGroups = (call: Call) =>
  consultation(call).groups.filter((group) => !group.private || isMember(call, group));

export const groupNames = (call: Call) =>
  Object.fromEntries(openGroups(call).map(({ id, name }) => [id, name]));

/** The latest first. */
export function openPosts(call: Call): Post[] {
  const groups = groupNames(call);
  return consultation(call)
    .posts.filter(({ group }) => group in groups)
    .toSorted((one, other) => other.time - one.time || Number(other.id) - Number(one.id));
}

export function postOf(call: Call, id: string): Post {
  const post = openPosts(call).find((other) => other.id === id);
  if (!post) throw notFound();
  return post;
}

/** The latest first. */
export const answersTo = (call: Call, { id }: Post) =>
  consultation(call)
    .answers.filter(({ post }) => post === id)
    .toReversed();

export const filesOf = (call: Call, { id }: Post) =>
  consultation(call).files.filter(({ post }) => post === id);
export const groupOf = (call: Call, { group }: Post) => consultation(call).groups.get(group)!;
export const nameOf = (call: Call, id: string) => nameOfPerson(id, call);
export const authorOf = (call: Call, { user, visitor }: { user: string; visitor?: string }) =>
  visitor ?? nameOf(call, user);
export const mayChange = (call: Call, { user }: { user: string }) =>
  user === call.user.id || call.may('admin');

export const fileAddress = (id: string) => `/mod/conso/file.php?id=${id}`;

export const lines = (text: string) =>
  html`${text.split(/\r?\n/).map((line, index) => [index > 0 && html`<br />`, line])}`;

export const postLink = ({ id, title }: Post) =>
  html`<a href="/index.php?mod=conso&amp;section=view&amp;id=${id}">${title}</a>`;

export const groupLink = ({ id, name }: DiscussionGroup) =>
  html`<a class="conso-access" href="/index.php?mod=conso&amp;section=view&amp;group=${id}">${name}</a>`;

const ICONS = { document: 'chat', question: 'help', kmdocument: 'lightbulb' };

export const iconOf = ({ type }: Post): Html =>
  html`<span class="publication-icon publication-icon-${type}"
    ><i class="icon-${ICONS[type]}" aria-hidden="true"></i
  ></span>`;

/** The page of a list that the client's paginator asks for. */
export function paged<Row>({ asked }: Call, rows: Row[], show: (row: Row) => object): ClassicAnswer {
  const offset = Math.max(0, asked.number('offset') ?? 0);
  const items = rows.slice(offset, offset + (asked.number('limit') ?? 20)).map(show);
  return { YUIParam: { items, total: rows.length } };
}

/** `callback` is a script for a function that runs once something is published. */
export function publishButtons(call: Call, group = '0', callback = 'undefined'): Html {
  const question = js`new QuestionUploader(${groupNames(call)}, { group: ${group}, callback: `;
  return buttonBar([
    {
      label: label(call, 'questionuploader_dialog_title'),
      icon: 'help',
      onclick: `Qiv.getY().use('qivQuestionUploader', () => ${question}${callback} }).render())`,
    },
    {
      label: call.say(words('Share an experience', 'Partager une expérience')),
      icon: 'lightbulb',
      onclick: `Qiv.getY().use('qivKMDocUploader', () => new KMDocUploader(null, ${callback}, ${js`${group}`}))`,
    },
  ]);
}
