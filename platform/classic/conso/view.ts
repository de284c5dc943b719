/* One publication or one group: as a page, and as the data of the client's overview. */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import { AREAS, COUNTRIES, type DiscussionGroup, type Post } from '../../data/consultation';
import { dayOf } from '../../data/widget-contents';
import {
  answersTo,
  authorOf,
  fileAddress,
  filesOf,
  groupOf,
  iconOf,
  isMember,
  lines,
  mayChange,
  nameOf,
  openGroups,
  openPosts,
  paged,
  postOf,
  publishButtons,
  typed,
} from '../pieces/consultation';
import { form, textArea, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { buttonBar, dateTime, header, sideMenu } from '../pieces/page';
import { goTo, js, script } from '../pieces/script';
import { countOf, PER_PAGE } from '../pieces/thread';

/**
 * Source text of a function that runs in the browser. The person may have moved to another module
 * by the time it is called, hence the check before the view is reloaded.
 */
const RELOAD = "() => Qiv.getCurrentModule() === 'conso' && Qiv.getView().reload()";

/** Nobody comes to the stand-in without a name: who has opened a thread with `visitor=1` writes in it as a visitor. */
const visitors = new WeakSet<object>();

const show = (query: Record<string, string>) => goTo({ mod: 'conso', section: 'view', ...query });

/**
 * Without `chosen` no group is marked as selected, which is how `gonePage` uses it.
 */
function menus(call: Call, chosen?: DiscussionGroup): Html {
  const sections = ['main', 'group'].map((section) => ({
    label: label(call, `conso_${section}_section`),
    onclick: js`Qiv.setCurrentModule(${{ mod: 'conso', section }})`,
  }));
  const groups = openGroups(call).map(({ id, name }) => ({
    label: name,
    selected: id === chosen?.id,
    onclick: show({ group: id }),
  }));
  return html`${sideMenu('conso', label(call, 'conso_module_name'), sections)}
  ${sideMenu('groups', label(call, 'conso_groups_filter'), groups)}`;
}

/**
 * A private group shows a label in place of the button, in line with the `do` action of the
 * groups, which refuses to let people join or leave one. Otherwise the script draws the button
 * into the empty div, which therefore has to stand before it. The braces keep `button` local to
 * this script.
 */
function followButton(call: Call, group: DiscussionGroup): Html {
  if (group.private) return html`<span>${label(call, 'conso_group_private')}</span>`;
  const state = { id: group.id, name: html`${group.name}`, followed: isMember(call, group) };
  return html`<div id="group_follow"></div>
    ${script(js`{ const button = new GroupFollow(${state}); button.setAnchor('#group_follow'); button.draw(); }`)}`;
}

const byline = (call: Call, { user, time }: Post) => `${nameOf(call, user)} · ${dateTime(call, time)}`;

/**
 * The frame shared by the page of a group and that of a post. The script files are asked for here
 * and not in `gonePage`, which draws neither a follow button nor a thread.
 */
const page = (
  call: Call,
  group: DiscussionGroup,
  head: Html,
  buttons: Html,
  content: Html,
): ClassicAnswer => ({
  jsFiles: ['scripts/qivGroupFollow.js', 'scripts/qivConversation.js'],
  left: menus(call, group),
  right: html`<div class="conso-page">
    ${head}
    <div class="conso-bar">${followButton(call, group)}${buttons}</div>
    <div class="classic-card conso-page">${content}</div>
  </div>`,
});

/** Where somebody comes back to what was deleted, the menus lead on. */
const gonePage = (call: Call): ClassicAnswer => ({
  left: menus(call),
  right: html`<p class="classic-card classic-card__empty" role="status">
    ${call.say(words('This item does not exist any more.', 'Cet élément n’existe plus.'))}
  </p>`,
});

/**
 * Looks among the open groups only, so an id that doesn't exist and a group that isn't open to
 * this person end on the same page and can't be told apart.
 */
function groupPage(call: Call): ClassicAnswer {
  const group = openGroups(call).find(({ id }) => id === call.asked.text('group'));
  if (!group) return gonePage(call);
  const posts = openPosts(call).filter((post) => post.group === group.id);
  const line = (post: Post) =>
    html`<div class="conso-entry conv">
      ${iconOf(post)}
      <div class="title"><a href="#" onclick="${show({ id: post.id })}">${post.title}</a></div>
      <div class="info">${byline(call, post)} · ${countOf(call, answersTo(call, post).length)}</div>
    </div>`;
  const empty = html`<p class="classic-card__empty">${label(call, 'conso_list_empty')}</p>`;
  const buttons = publishButtons(call, group.id, RELOAD);
  const content = posts.length > 0 ? html`${posts.map(line)}` : empty;
  return page(call, group, header(group.name, group.description), buttons, content);
}

/**
 * A post without a project is just its text. With one, the text serves as the summary, between the
 * line of area, country and period and the sections on results and learning.
 */
function textOf(call: Call, post: Post): Html {
  const { project, text } = post;
  if (!project) return lines(text);
  const day = (time: number) => dayOf(time, call.language);
  // For an ongoing project the label takes the place of the end date, and `project.to` isn't
  // shown.
  const end = project.ongoing ? label(call, 'kmdocviewer_ongoing') : day(project.to);
  const part = (name: string, content: string) =>
    html`<h2>${label(call, `overview_body_title_${name}`)}</h2>
      ${lines(content)}`;
  // The extra parameter is joined with an ampersand, so `fileAddress` has to return an address
  // that already has a query.
  const files = filesOf(call, post).map(
    ({ id, title }) => html`<a href="${fileAddress(id)}&amp;view=1" target="_blank">${title}</a> `,
  );
  return html`<p>
      ${call.say(AREAS[project.area]!)} · ${call.say(COUNTRIES[project.country]!)} · ${day(project.from)} –
      ${end}
    </p>
    ${part('summary', text)}${part('results', project.results)}${part('learning', project.learning)}
    <p class="kmdocviewer_attached_file">${files}</p>`;
}

/**
 * The project under the field names that the client's scripts use, with the text of the post as
 * `summary`. Gives undefined without a project, and spreading that adds nothing, so callers
 * needn't test for it first.
 */
const projectFields = ({ project, text }: Post) =>
  project && {
    date_from: project.from,
    date_to: project.to,
    ongoing: project.ongoing ? '1' : '0',
    summary: text,
  };

function editButton(call: Call, post: Post): Html {
  const { id, title, group, project } = post;
  const attached = filesOf(call, post).map((file) => ({ id: file.id, title: file.title }));
  // Spread order matters: the renamed fields come after those of the project and win where a name
  // occurs in both, as with `ongoing`, which turns into '1' or '0'.
  const record = js`${{ id, title, group, ...project, ...projectFields(post), attached }}`;
  // A plain template, because `record` and `RELOAD` are script already; put through `js` they
  // would be treated as values to be quoted.
  const onclick = `Qiv.getY().use('qivKMDocUploader', () => new KMDocUploader(${record}, ${RELOAD}))`;
  const edit = {
    label: call.say(words('Edit the document', 'Modifier le document')),
    icon: 'pencil',
    onclick,
  };
  // Only posts with a project can be edited in this dialog, and only by somebody who may change
  // them. In the other cases the bar gets a false entry and shows no button.
  return buttonBar([Boolean(project) && mayChange(call, post) && edit]);
}

function postPage(call: Call): ClassicAnswer {
  const post = openPosts(call).find(({ id }) => id === call.asked.text('id'));
  if (!post) return gonePage(call);
  const anchor = `conversation_${post.id}`;
  // Set anew whenever a post is opened: `visitor=1` marks the person, and opening a post without
  // it takes the mark away. This has to come before `start` is built, which reads it, and
  // `contributionForm` reads it in a later request. The set compares by identity, so the mark
  // lasts only while calls carry the same user object.
  visitors[call.asked.flag('visitor') ? 'add' : 'delete'](call.user);
  // Each thread is kept in `window.threads` under the id of its post, and `display` comes last,
  // once everything is set. A visitor gets the user id 0, the value by which `addContribution` in
  // the index module tells visitors apart.
  const start = js`{
    const thread = ((window.threads ??= {})[${post.id}] = new conversation());
    thread.setId(${post.id});
    thread.setPublicationId(${post.id});
    thread.setType(${post.type});
    thread.setUserId(${visitors.has(call.user) ? 0 : call.user.id});
    thread.setCommentsPerPage(${PER_PAGE});
    thread.setAnchor(${`#${anchor}`});
    thread.display();
  }`;
  // The div is the anchor the script is given: post 12 has `conversation_12` and
  // `#conversation_12`. It stands before the script so that it exists when the thread is drawn. A
  // post without text, such as a published question, gets no text box.
  const content = html`${post.text && html`<div class="conso-text">${textOf(call, post)}</div>`}
    <div id="${anchor}"></div>
    ${script(start)}`;
  return page(
    call,
    groupOf(call, post),
    header(post.title, byline(call, post)),
    editButton(call, post),
    content,
  );
}

/**
 * The post as data for the client's overview. For a project, the fields of `projectFields` come
 * first, so that the formatted `summary` further down replaces the raw text they contain.
 */
function item(call: Call, post: Post) {
  const { project } = post;
  const group = groupOf(call, post).name;
  const files = filesOf(call, post).map(({ id, title }) => ({ url: fileAddress(id), title }));
  return {
    user_name: nameOf(call, post.user),
    user_id: Number(post.user),
    time: post.time,
    group_name: [group],
    contributions_count: answersTo(call, post).length,
    publication: {
      type: post.type,
      title: html`${post.title}`,
      content: lines(post.text),
      attached: files.length > 0 ? files : undefined,
      ...(project && {
        ...projectFields(post),
        groupName: html`${group}`,
        areaName: call.say(AREAS[project.area]!),
        countryName: call.say(COUNTRIES[project.country]!),
        summary: lines(post.text),
        results: lines(project.results),
        learning: lines(project.learning),
      }),
    },
  };
}

/**
 * The names `name` and `mail` are the ones that `addContribution` in the index module reads and
 * checks.
 */
const visitorFields = (call: Call) => [
  textField({ name: 'name', label: call.say(words('Your name', 'Votre nom')) }),
  textField({ name: 'mail', label: call.say(words('Your e-mail address', 'Votre adresse e-mail')) }),
];

/**
 * The outer call fixes the title and whether the contribution is new; the inner one is the action.
 * It only builds the dialog, and saving is left to the index module. The extra fields appear for a
 * new contribution of somebody marked by `postPage`. The box starts with the `content` of the
 * request, which is how existing text gets into it for editing.
 */
const contributionForm =
  (title: string, isNew = false) =>
  (call: Call) => ({
    YUIParam: { title: label(call, title) },
    html: form('contribution_form', {}, [
      ...(isNew && visitors.has(call.user) ? visitorFields(call) : []),
      textArea({
        name: 'comment',
        label: call.say(words('Your contribution', 'Votre contribution')),
        value: typed(call, 'content'),
      }),
    ]),
  });

export default {
  page: (call) => (call.asked.has('group') ? groupPage(call) : postPage(call)),
  addContribution: contributionForm('event_question_reply', true),
  updateContribution: contributionForm('conso_edit_input'),

  data(call) {
    // Looked up first because both answers need the post: 'conversation' asks for the post itself,
    // anything else for a page of its answers.
    const post = postOf(call, call.asked.text('id'));
    if (call.asked.text('what') === 'conversation') return { YUIParam: { data: item(call, post) } };
    return paged(call, answersTo(call, post), ({ id, user, visitor, time, text }) => ({
      _id: Number(id),
      _user_id: Number(user),
      _user_name: authorOf(call, { user, visitor }),
      _user_avatar: call.table('users').get(user)?.avatar,
      _creation_time: time,
      _content: lines(text),
    }));
  },
} satisfies ClassicModule;
