/*
 * Holds the dialogs and the actions for several documents at once: deleting, status, assignment,
 * details, hashtags, syntheses and baskets. An action mostly comes as a pair, where the first
 * method builds a dialog that names the second, and the second, ending in `_validate`, does the
 * work. Those that change the documents themselves go through `toEach`, which asks for the
 * editor's right, acts on each document and answers with the fresh list. Dialogs that show present
 * values fill in only what all the documents share, so that differing values aren't overwritten
 * unnoticed.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { TEXT_LANGUAGES, words } from '../../core/words';
import { blankDocument, type CapturedDocument } from '../../data/captured';
import { DOCUMENT_STATUSES } from '../../data/types';
import { writerOf, writtenBy } from '../../domain/authors';
import { record, throwAway } from '../../domain/documents';
import { refuse } from '../pieces/answers';
import { fieldGroup, hiddenFields, selectField, textArea, textField } from '../pieces/form';
import { button } from '../pieces/page';
import { js, script } from '../pieces/script';
import { setStatus, statusDisplay } from '../pieces/status';
import { typed } from './document-access';
import { searchPage } from './index';
import { actionDialog, askedDocuments, optionalField, radios } from './list-pieces';

/**
 * The table that the documents and the syntheses are both kept in, and the first part of the paths
 * given to `record`.
 */
const name = 'capitalized-documents';
const PICKER = 'corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
const NEW_VALUE = 'qiv_new_tag_value';

/** Does something to each asked document, and answers the list. */
function toEach(call: Call, act: (document: CapturedDocument) => unknown): ClassicAnswer {
  // The right is asked for before the first document is touched. What `act` returns is ignored, so
  // callers may pass a bare assignment or a condition.
  call.need('editor');
  askedDocuments(call).forEach(act);
  return searchPage(call);
}

/** The hashtags that all of some documents carry. */
const commonHashtags = ([first, ...others]: CapturedDocument[]) =>
  first!.hashtags.filter((id) => others.every(({ hashtags }) => hashtags.includes(id)));

/** A text that all of some documents have. */
function commonText(documents: CapturedDocument[], textOf: (document: CapturedDocument) => string): string {
  // The set leaves each different text once. "Ann" and "Ann" give "Ann"; "Ann" and an empty text
  // are two different ones and give an empty text, as do no documents at all.
  const [text = '', ...others] = new Set(documents.map(textOf));
  return others.length > 0 ? '' : text;
}

const replacing = (count: number) =>
  count === 1
    ? words(
        'One of the documents has a comment, which this one replaces.',
        'L’un des documents a déjà un commentaire, que celui-ci remplacera.',
      )
    : words(
        `${count} of the documents have a comment, which this one replaces.`,
        `${count} des documents ont déjà un commentaire, que celui-ci remplacera.`,
      );
const ONLY_CHANGES = words('Only what you change here is changed.', 'Seul ce que vous modifiez ici change.');

/** Forms write the ends of lines in their own way. */
const typedText = (call: Call, field: string) => typed(call, field).replaceAll('\r\n', '\n');

/** The chosen hashtags, and the typed ones, which are made where they don't exist. */
function askedHashtags(call: Call): string[] {
  // Upper and lower case don't matter, so typing "energy" uses an existing "Energy" instead of
  // making a second hashtag.
  const typed = call.asked.texts('tag_value').map((value) => {
    const known = call.table('hashtags').find((other) => other.value.toLowerCase() === value.toLowerCase());
    return (known ?? call.create('hashtags', { value })).id;
  });
  return [...call.asked.list('tag_values'), ...typed];
}

/** Shows the picker for several documents, and writes into the form what is chosen for all of them. */
const hashtagPicker = (documents: CapturedDocument[]) => {
  // The picker gets the ids of the documents, not their hashtags.
  const viewOptions = {
    f_doc: documents.map(({ id }) => id).join(','),
    canAdd: true,
    canRemove: true,
    canCreateNew: true,
    canSelectGroup: true,
    showIcon: false,
  };
  const picker = {
    target: '#bulk_hashtags',
    regionId: 'bulk_hashtags_region',
    viewPath: PICKER,
    viewOptions,
  };
  // Each change in the picker replaces all the hidden fields. `tags_chosen` goes with them even if
  // no hashtag is left, which lets `ag_set_tag_validate` tell an emptied picker from one that
  // nobody touched. The options go in as data, while `onRender` has to be written as code because
  // it is a function.
  return js`ViewBridge.createView({
  ...${picker},
  onRender: (picker) => picker.on('input', (hashtags) => {
    const fields = hashtags.map(({ id }) => Object.assign(document.createElement('input'), { type: 'hidden', name: 'tag_values[]', value: id }));
    const isChosen = Object.assign(document.createElement('input'), { type: 'hidden', name: 'tags_chosen', value: 1 });
    Qiv.one('#bulk_hashtags_fields').replaceChildren(isChosen, ...fields);
  }),
});`;
};

/** A title is for a new synthesis only. */
const ATTACH = `window.ValidForm = () => desk.post().then((answer) => {
  if (answer) ViewBridge.triggerChannelEvent('ventChannel', 'documentsChange');
  return Boolean(answer);
});
Qiv.one('#global [name="f_synthesis"]').onchange = ({ target }) => {
  Qiv.one('#global [name="f_title"]').disabled = target.value !== '';
};`;

const REMOVAL = words(
  'Delete from all sections and baskets? An administrator can bring deleted documents back.',
  'Supprimer de toutes les rubriques et de tous les paniers ? Un administrateur peut restaurer les documents supprimés.',
);

const removalDialog = (call: Call, more?: Html, documents?: CapturedDocument[]) =>
  actionDialog(
    call,
    words('Delete', 'Supprimer'),
    'ag_remove_validate',
    html`<p>${call.say(REMOVAL)}</p>
      ${more}`,
    documents,
  );

export default {
  ag_remove: (call) => removalDialog(call),

  /** For the open document, whatever is ticked. */
  ag_remove_doc(call) {
    // The document's id goes into the form as a hidden field, so that confirming posts this one.
    const document = call.find(name, call.asked.text('f_del_id_art'));
    return removalDialog(
      call,
      html`<div id="global_form">${hiddenFields({ 'f_doc[]': document.id })}</div>`,
      [document],
    );
  },

  ag_remove_validate: (call) =>
    toEach(call, (document) => {
      throwAway(document);
      record(call, `${name}/${document.id}`, { action: 'trash' });
    }),

  ag_status(call) {
    const choices = Object.fromEntries(DOCUMENT_STATUSES.map((code) => [code, statusDisplay(call, code)]));
    const field = fieldGroup(
      call.say(words('New status', 'Nouveau statut')),
      radios('f_new_status[]', choices),
    );
    return actionDialog(
      call,
      words('Change the status', 'Changer le statut'),
      'ag_status_validate',
      html`<div class="desk-form--boxes">${field}</div>`,
    );
  },

  ag_status_validate: (call) =>
    // A colleague may have deleted some of them meanwhile: the list that follows shows it.
    toEach(
      call,
      (document) => document.status !== 'trash' && setStatus(call, document, call.asked.text('f_new_status')),
    ),

  ag_affect(call) {
    const editors = call.table('users').filter(({ role }) => role !== 'reader');
    const choices = Object.fromEntries(editors.map((user) => [user.id, user.name]));
    // The set leaves each owner once, so `others` is empty only if all the documents have the same
    // one. Owners 5 and 5 preselect 5; owners 5 and 8 preselect the current user, as does an owner
    // who is a reader and so isn't among the choices.
    const [owner, ...others] = new Set(askedDocuments(call).map(({ user }) => user));
    const field = selectField({
      name: 'f_user',
      label: call.say(words('In the care of', 'Confier à')),
      // Whoever has them all now, if that is an editor.
      value: owner && others.length === 0 && owner in choices ? owner : call.user.id,
      choices,
    });
    return actionDialog(
      call,
      words('Assign to somebody', 'Affecter à quelqu’un'),
      'ag_affect_validate',
      field,
    );
  },

  ag_affect_validate(call) {
    // The person is looked up before the loop, so an unknown one stops the action before any
    // document has changed hands.
    const { id } = call.find('users', call.asked.text('f_user'));
    return toEach(call, (document) => (document.user = id));
  },

  ag_detail(call) {
    const unchanged = words('Unchanged', 'Inchangée');
    const documents = askedDocuments(call);
    const author = commonText(documents, writerOf);
    const comment = commonText(documents, ({ authorComment }) => authorComment);
    // Counts the comments that the field can't show. With the comments "a", "b" and none, the
    // field is empty and the hint warns of 2. A comment that all share is visible in the field, so
    // it needs no warning.
    const count = comment ? 0 : documents.filter(({ authorComment }) => authorComment).length;
    return actionDialog(call, words('Change the details', 'Modifier les détails'), 'ag_detail_validate', [
      hiddenFields({ f_author_shown: author, f_comment_shown: comment }),
      textField({ name: 'f_author', label: call.say(words('Author', 'Auteur')), value: author }),
      optionalField(
        call,
        { name: 'f_lang', label: call.say(words('Language', 'Langue')) },
        unchanged,
        call.sayAll(TEXT_LANGUAGES),
      ),
      textArea({
        name: 'f_comment',
        label: call.say(words('Comment', 'Commentaire')),
        value: comment,
        hint: `${count > 0 ? call.say(replacing(count)) : ''} ${call.say(ONLY_CHANGES)}`.trim(),
      }),
    ]);
  },

  ag_detail_validate(call) {
    const lang = call.asked.text('f_lang');
    // `undefined` stands for an untouched field and an empty text for one that was cleared on
    // purpose. Shown "Ann" and sent empty, the author is removed from all the documents; shown
    // empty and sent empty, each keeps its own. Both sides pass through `typedText`, as line ends
    // that differ would otherwise look like an edit.
    const [author, comment] = ['f_author', 'f_comment'].map((field) => {
      const text = typedText(call, field);
      return text === typedText(call, `${field}_shown`) ? undefined : text;
    });
    // Only edited fields enter the change. Spreading an empty language, or `false`, adds nothing.
    // `writtenBy` is asked for each document, since its result depends on the document.
    return toEach(call, (document) =>
      call.change(name, document, {
        ...(lang && { lang }),
        ...(author !== undefined && writtenBy(document, author)),
        ...(comment !== undefined && { authorComment: comment }),
      }),
    );
  },

  // Hashtags can come in two ways: existing ones through the picker, whose script fills
  // `bulk_hashtags_fields`, and new ones typed into rows that are copied from the template.
  ag_set_tag(call) {
    const typed = call.say(words('New hashtag', 'Nouveau hashtag'));
    const remove = call.say(words('Remove', 'Retirer'));
    const content = html`<div class="classic-field"><div id="bulk_hashtags"></div></div>
      <div id="bulk_hashtags_fields" hidden></div>
      <div>
        <div class="ht_dynlist">
          <template>
            <div class="dynlist_item">
              <input class="form-control" name="tag_value[]" aria-label="${typed}" />
              <input type="hidden" name="tag_value_id[]" value="${NEW_VALUE}" />
              ${button({ label: remove, icon: 'close', look: 'icon', onclick: 'this.parentElement.remove()' })}
            </div>
          </template>
        </div>
        <button type="button" class="btn btn-sm btn-primary" onclick="HT_DynamicList.add(this)">
          <i class="icon-plus" aria-hidden="true"></i>${typed}
        </button>
      </div>
      ${script(hashtagPicker(askedDocuments(call)))}`;
    return {
      ...actionDialog(call, words('Add hashtags', 'Ajouter des hashtags'), 'ag_set_tag_validate', content),
      jsFiles: ['server-scripts/dynamic-list.js'],
    };
  },

  ag_set_tag_validate(call) {
    const ids = askedHashtags(call);
    // No hashtag at all is an error only if the picker wasn't used. If it was, an empty choice
    // means that the common hashtags should go.
    if (ids.length === 0 && !call.asked.flag('tags_chosen'))
      return refuse(call, words('Choose at least one hashtag.', 'Choisissez au moins un hashtag.'));
    // What all of them carried stood among the chosen ones.
    const removed = call.asked.flag('tags_chosen') ? commonHashtags(askedDocuments(call)) : [];
    // Documents with the hashtags [1, 2] and [1, 3] have 1 in common. If 1 and 5 are chosen, they
    // end with [2, 1, 5] and [3, 1, 5]; if the picker is emptied, with [2] and [3]. What only some
    // of them carry stays. The common ones must be worked out before this loop, which changes the
    // very lists they are drawn from.
    return toEach(call, (document) => {
      const kept = document.hashtags.filter((id) => !removed.includes(id));
      // The set keeps a hashtag from being listed twice when a document had it already.
      call.change(name, document, { hashtags: [...new Set([...kept, ...ids])] });
      record(call, `${name}/${document.id}`, { action: 'hashtags' });
    });
  },

  ag_attach(call) {
    // Deleted syntheses aren't offered.
    const syntheses = call
      .table(name)
      .filter(({ docType, status }) => docType === 'synthesis' && status !== 'trash');
    const choices = Object.fromEntries(syntheses.map(({ id, title }) => [id, title]));
    const dialog = actionDialog(
      call,
      words('Add to a synthesis', 'Ajouter à une synthèse'),
      'ag_attach_validate',
      [
        optionalField(
          call,
          { name: 'f_synthesis', label: call.say(words('Synthesis', 'Synthèse')) },
          words('A new one', 'Une nouvelle'),
          choices,
        ),
        textField({
          name: 'f_title',
          label: call.say(words('Title of a new one', 'Titre d’une nouvelle')),
          value: call.asked.texts('title_article')[0],
        }),
        script(ATTACH),
      ],
    );
    return { ...dialog, jsFiles: ['server-scripts/desk.js'] };
  },

  // Adds the documents to the `cited` of a synthesis and leaves the documents themselves alone. It
  // doesn't go through `toEach`, so it asks for the editor's right itself, and its answer is
  // empty: the dialog's script announces the change to the page.
  ag_attach_validate(call) {
    call.need('editor');
    const documents = askedDocuments(call);
    // A chosen synthesis wins over a title, which then isn't used. A title of blanks alone counts
    // as none.
    const [chosen, title] = [call.asked.text('f_synthesis'), call.asked.texts('f_title').join('').trim()];
    if (!chosen && !title)
      return refuse(
        call,
        words('A new synthesis needs a title.', 'Une nouvelle synthèse doit avoir un titre.'),
        'f_title',
      );
    // A new synthesis is filed where the first document is, so there has to be at least one. The
    // list is copied, so that the two don't share an array that a change to one would alter in the
    // other.
    const rubriques = [...documents[0]!.rubriques];
    const synthesis = chosen
      ? call.find(name, chosen)
      : call
          .table(name)
          .add({ ...blankDocument(call.user), docType: 'synthesis', status: 'prepa', title, rubriques });
    // Earlier citations keep their places, new ones follow, and none is doubled. The synthesis is
    // taken out in case it was among the selected documents, so it can't cite itself. If synthesis
    // 9 cites [4, 7] and gets 7, 8 and 9, the result is [4, 7, 8].
    synthesis.cited = [...new Set([...synthesis.cited, ...documents.map(({ id }) => id)])].filter(
      (id) => id !== synthesis.id,
    );
    return {};
  },

  ag_remove_from_basket(call) {
    // Removes only the rows that tie the documents to this basket. The documents stay, as do their
    // places in other baskets, and an id that isn't in the basket matches no row.
    const [{ id }, ids] = [call.find('baskets', call.asked.text('id_basket')), call.asked.list('f_doc')];
    const rows = call
      .table('basket-articles')
      .filter(({ basket, article }) => basket === id && ids.includes(article));
    for (const row of rows) call.remove('basket-articles', row);
    return {};
  },
} satisfies ClassicModule;
