/*
 * Draws one entry of the knowledge base in three ways: as a page to read, as a graph of its
 * relations, and as a form. The page and the form share a counter that gives their elements
 * distinct ids, and they read the video from a map kept beside the entities, since an entity has
 * no field for it. The form numbers its attributes by `ATTRIBUTES`, and the code that saves it
 * must read them by the same numbers. `valuesOf` describes an entry as the form shows it, so that
 * a later save can tell what was changed.
 */
import type { Call } from '../../core/call';
import { html, type Html, type HtmlValue } from '../../core/html';
import { pictureAddress } from '../../core/picture';
import { words, type Words } from '../../core/words';
import type { KnownEntity } from '../../data/knowledge';
import { SAMPLE_VIDEO } from '../../data/sample-files';
import type { EntityType } from '../../data/types';
import { relationsOf } from '../../domain/knowledge';
import { formActions, hiddenFields, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { openedWith } from '../pieces/opening';
import { multiString } from '../pieces/multi-string';
import { button, header } from '../pieces/page';
import { js, script } from '../pieces/script';
import { CLASSES, ONTOLOGY } from './classes';

/** The numbers of an entry's attributes. */
export const ATTRIBUTES = { postIt: 0, category: 1, alias: 2, picture: 8, video: 12 };

export const TITLES = {
  name: words('Name', 'Nom'),
  postIt: words('In short', 'En bref'),
  category: words('Category', 'Catégorie'),
  alias: words('Other names', 'Autres noms'),
  picture: words('Picture', 'Image'),
  video: words('Video', 'Vidéo'),
  relations: words('Relations', 'Relations'),
};

/** The addresses of the entries' videos. Products begin with the sample. */
export const videos = new WeakMap<KnownEntity, string>();

/**
 * The `??` matters: an address stored as an empty string counts as an answer, so a product whose
 * video was removed doesn't get the sample back. The sample is for products that have no record in
 * the map yet.
 */
const videoOf = (entity: KnownEntity) =>
  videos.get(entity) ?? (entity.entityType === 'Product' ? pictureAddress(SAMPLE_VIDEO) : '');

/** The window shows several of these at once. */
let count = 0;

function relationList(call: Call, entity: KnownEntity): Html[] {
  return relationsOf(entity, call).map(({ sourceEntity, linkedEntity, label: how }) => {
    // A relation is stored once but shown on the pages of both its ends. This tells which end the
    // page belongs to.
    const isOwn = sourceEntity === entity.id;
    const { title, entityType } = call.find('entities', isOwn ? linkedEntity : sourceEntity);
    const link = html`<a
      href="#"
      onclick="${js`addOntoTab(${ONTOLOGY}, ${title}, 'view', ${entityType}); return false`}"
      >${title}</a
    >`;
    // The sentence keeps the stored direction. For "A owns B", the page of A shows "owns B" with B
    // linked, and the page of B shows "A owns B" with A linked.
    return html`<li>${isOwn ? html`${how} ${link}` : html`${link} ${how} ${entity.title}`}</li>`;
  });
}

export function entryView(call: Call, entity: KnownEntity): Html {
  // The counter is raised for each page drawn, so the video player's anchor is unique even when
  // two tabs show the same entry.
  const [id, video, relations] = [`onto_video_${++count}`, videoOf(entity), relationList(call, entity)];
  // Empty content comes back as it is, without the surrounding markup, so an attribute with no
  // value doesn't leave a lone title on the page.
  const row = (title: Words, content: HtmlValue) =>
    content &&
    html`<dt>${call.say(title)}</dt>
      <dd>${content}</dd>`;
  // Without the editor right this is `false`, and the header gets no button. The server checks the
  // right again when the form is asked for and when it is saved.
  const edit =
    call.may('editor') &&
    button({
      label: label(call, 'onto_edit_tabm'),
      icon: 'pencil',
      look: 'main',
      onclick: js`addOntoTab(${ONTOLOGY}, ${entity.title}, 'edit', ${entity.entityType})`,
    });
  return html`${header(entity.title, call.say(CLASSES[entity.entityType]), edit)}
    <dl class="onto-entry">
      ${row(TITLES.picture, entity.avatar && html`<img src="${pictureAddress(entity.avatar)}" alt="" />`)}
      ${row(TITLES.postIt, call.say(entity.postIt))}${row(TITLES.category, entity.category)}
      ${row(TITLES.alias, entity.alias.map(({ value }) => value).join(', '))}
      ${row(
        TITLES.relations,
        relations.length > 0 &&
          html`<ul>
            ${relations}
          </ul>`,
      )}
      ${row(TITLES.video, video && html`<div id="${id}"></div>`)}
    </dl>
    ${video && script(js`new videoPlayer(${{ video, anchor: `#${id}` }});`)}`;
}

export function entryGraph(entity: KnownEntity): Html {
  // The view finds its entity by title, not by id.
  const view = {
    target: '#onto_graph',
    where: 'replace',
    regionId: 'onto_graph',
    viewPath: 'corvex/components/entity/entity-viewer/entity-graph.view',
    viewOptions: { entityName: entity.title },
  };
  return html`${header(entity.title)}
    <div class="onto-graph"><div id="onto_graph"></div></div>
    ${script(js`ViewBridge.createView(${view});`)}`;
}

/** What the form of an entry holds, under the names of its values. */
export const valuesOf = (call: Call, entity: KnownEntity) => ({
  title: entity.title,
  postIt: call.say(entity.postIt),
  category: entity.category,
  alias: entity.alias.map(({ value }) => value),
  avatar: pictureAddress(entity.avatar),
  video: videoOf(entity),
});

/** The form of an entry, of a copy of it, or of a new one. */
export function entryForm(call: Call, className: EntityType, mode: string, entity?: KnownEntity): Html {
  // The trailing underscore keeps the prefix apart from what follows. With the counter at 3, the
  // name field is `onto3_name` and the picture input is `onto3_8`.
  const id = `onto${++count}_`;
  // This separates editing from copying. A copy takes over the short text, category, picture and
  // video of `entity`, but its name, other names and id come from `own` and so stay empty, which
  // makes the save create a new entry.
  const own = mode === 'edit' ? entity : undefined;
  // The name carries the attribute's number, such as `instance_attr1` for the category, while the
  // element id carries its word.
  const attribute = (name: 'postIt' | 'category', value?: string | null) =>
    textField({
      name: `instance_attr${ATTRIBUTES[name]}`,
      id: id + name,
      label: call.say(TITLES[name]),
      value: value ?? '',
    });
  // The input is built by a script in the empty container, so the anchor and the container's id
  // have to match. An empty address gives an empty list of images rather than one broken image.
  const media = (name: 'picture' | 'video', address = '') => {
    const cfg = {
      anchor: `#${id}${name}`,
      inputName: id + ATTRIBUTES[name],
      mediaserver: true,
      images: address ? [address] : [],
    };
    return html`<fieldset class="classic-field">
        <legend>${call.say(TITLES[name])}</legend>
        <div id="${id}${name}"></div>
      </fieldset>
      ${script(name === 'video' ? js`new videoInput(${cfg});` : js`new imageInput(${cfg});`)}`;
  };
  // When editing, the values as they were on opening travel in the address. On saving they allow
  // the user's own changes to be told from those made by others meanwhile. A new entry or a copy
  // has nothing to compare and sends none.
  const address = `ajax.php?${new URLSearchParams({ mod: 'onto', section: 'ont', classname: className, ...(own && openedWith(valuesOf(call, own))) })}`;
  // `return false` stops the browser from submitting the form itself; the script sends it instead.
  const send = js`postFormOnto(${address}, ${ONTOLOGY}, ${own?.title ?? ''}, ${className}, ${id}); return false`;
  // The hidden `update` holds the id of the entry being edited and is empty otherwise, which is
  // how `save_entry` chooses between changing and creating. The attribute list sent beside it is
  // 0,1,2,8,12.
  return html`<div class="edit_form">
    ${header(own?.title ?? label(call, 'onto_new_tabm'), call.say(CLASSES[className]))}
    <form id="${id}" onsubmit="${send}">
      ${hiddenFields({ ontoaction: 'save_entry', update: own?.id ?? '', list_attr_index: Object.values(ATTRIBUTES).join(',') })}
      <div onchange="${js`clean_field(${`${id}name`})`}">
        ${textField({ name: 'instance_localname', id: `${id}name`, label: call.say(TITLES.name), value: own?.title })}
      </div>
      ${attribute('postIt', entity && call.say(entity.postIt))}${attribute('category', entity?.category)}
      ${multiString(
        call,
        id + ATTRIBUTES.alias,
        call.say(TITLES.alias),
        own?.alias.map(({ value }) => value),
      )}
      ${media('picture', entity && pictureAddress(entity.avatar))}${media('video', entity && videoOf(entity))}
      ${formActions(call, [button({ label: label(call, 'cancel'), onclick: 'closeOntotab()' })])}
    </form>
  </div>`;
}
