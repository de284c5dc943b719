/*
 * Builds two rankings for the statistics: documents by their reads, and entities by how often
 * documents name them. Both skip what is in the trash, sort, cut the list and hand it to the table
 * with a function for each column's cells. Several cells hold only an empty element and a script
 * that has the client's bridges draw into it. The id of such an element and the target in its
 * options must therefore stay the same, and the id must be unique in the page.
 */
import { Consts } from '@/consts';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { labelled, words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { label } from './labels';
import { buttonBar } from './page';
import { js, script } from './script';
import { table } from './table';

/* Reports of the statistics, which leave what the front-end draws better to its views, components and pages. */

export const RANKINGS = {
  documents: words('Most read', 'Les plus lus'),
  entities: words('Most cited', 'Les plus cités'),
};

/**
 * The ranking of documents shows up to 8 rows, that of entities half as many, so the number should
 * stay even.
 */
const LENGTH = 8;

const TEXTS = {
  document: words('Document', 'Document'),
  sections: words('Sections', 'Rubriques'),
  relevance: words('Relevance', 'Pertinence'),
  reads: words('Reads', 'Lectures'),
  preview: words('Preview', 'Aperçu'),
  recommend: words('Recommend', 'Recommander'),
  export: words('Export as PDF', 'Exporter en PDF'),
  entity: words('Entity', 'Entité'),
  documents: words('Documents', 'Documents'),
  enlarge: words('Full screen', 'Plein écran'),
  about: words('How this is counted', 'Comment c’est compté'),
  counting: words(
    'Each document that names an entity counts once.',
    'Chaque document qui nomme une entité compte une fois.',
  ),
};

/**
 * What the client needs to open a document; the callers spread it and add a label for the way back
 * or a target of their own.
 */
const documentPage = (id: string) => ({
  type: 'TYPE_CAPITALIZED_DOCUMENT',
  ids: { [Consts.TYPE_CAPITALIZED_DOCUMENT]: id },
  absolute: true,
});

/** Opens a document over the panes, with a way back of that name. */
export function documentLink({ id, title }: { id: string; title: string }, breadcrumbBackLabel: string) {
  // The "return false" keeps the browser from following the address as well. The address still
  // serves for opening the link in a new tab.
  const open = js`ViewBridge.createStateView(${{ ...documentPage(id), breadcrumbBackLabel }}); return false`;
  return html`<a href="/m/#capitalized-documents/${id}" onclick="${open}">${title}</a>`;
}

/**
 * The chips get only the ids of the sections. Their target is the bare id of the element, whereas
 * the view of the relevance is given a selector with "#".
 */
function sections({ id, rubriques }: CapturedDocument) {
  const options = {
    target: `sections_${id}`,
    where: 'replace',
    module: 'corvex',
    component: 'rubrique/rubrique-chip',
    componentName: 'DocumentRubriqueChips',
    componentOptions: { propValues: { rubriquesIds: rubriques, documentId: id, size: '12px', dense: true } },
  };
  return html`<div id="${options.target}"></div>
    ${script(js`ComponentBridge.createComponent(${options});`)}`;
}

function relevance({ user }: Call, { id, votes }: CapturedDocument) {
  // The votes are an object of scores by user id, which is also how the own vote is found below.
  const scores = Object.values(votes);
  // Without a start value, reduce throws on an empty list, so no votes give null instead of an
  // average. Scores of 4, 5 and 5 give 4.666…, which the options round to 4.7.
  const average = scores.length > 0 ? scores.reduce((sum, score) => sum + score) / scores.length : null;
  const options = {
    target: `#votes_${id}`,
    where: 'replace',
    module: 'corvex',
    regionId: `relevance-${id}`,
    viewPath: 'relevance/relevance-average-inline/relevance-average-inline.view',
    viewOptions: {
      documentId: id,
      average: average && Math.round(average * 10) / 10,
      hasVoted: user.id in votes,
    },
  };
  return html`<div id="votes_${id}"></div>
    ${script(js`ViewBridge.createView(${options});`)}`;
}

function actions(call: Call, { id, title }: CapturedDocument) {
  // It has no options for the component, because the script configures the dialog with the
  // document's id and shows it once it has been created.
  const exportDialog = {
    target: 'layout-doc',
    where: 'over',
    module: 'corvex',
    component: 'metasearch/dialog-forms',
    componentName: 'ExportPdfOptionsDialog',
  };
  // Only the fixed part of the options. The script adds the rest itself, since onInput is a
  // function and an inserted value can only become a JSON literal. That function closes the reader
  // through the promise that its creation returned.
  const reader = {
    target: 'layout-doc',
    where: 'over',
    module: 'corvex',
    component: 'document-viewer-generic',
    componentName: 'DocumentViewerDialog',
  };
  // The title of the document goes into the label, so that the same icon in different rows has a
  // name of its own. The "as const" keeps look as the literal type that a button asks for.
  const action = (text: keyof typeof TEXTS, icon: string, onclick: string) =>
    ({ label: labelled(call, call.say(TEXTS[text]), title), icon, look: 'icon', onclick }) as const;
  // The preview opens its dialog first, because the view is drawn into the element which that
  // dialog brings.
  return buttonBar([
    action(
      'preview',
      'eye',
      js`showCustomDialog('<div id="preview"></div>', ${call.say(TEXTS.preview)}, { modal: true });
        ViewBridge.createStateView(${{ ...documentPage(id), target: '#preview' }})`,
    ),
    action(
      'enlarge',
      'resize-full',
      js`const reader = ComponentBridge.createComponent({ ...${reader}, componentOptions: { propValues: {
        value: true, cfg: { id: ${id} }, onInput: () => reader.then((host) => host.destroy()) } } });`,
    ),
    action('recommend', 'mail', js`Qiv.showAdvancedRecommendationDialog(${{ docIds: [id] }})`),
    action(
      'export',
      'download-alt',
      js`ComponentBridge.createComponent(${exportDialog}).then(({ $children: [dialog] }) => {
        dialog.configure(${[id]}, 'default', {});
        dialog.show();
      }, () => {})`,
    ),
  ]);
}

export function mostRead(call: Call) {
  // The sort is stable: documents with equally many reads stay in the order of the table. It works
  // on a copy, so the stored order isn't touched.
  const documents = call
    .table('capitalized-documents')
    .all()
    .filter(({ status }) => status !== 'trash')
    .toSorted((one, other) => other.reads - one.reads);
  return table(documents.slice(0, LENGTH), [
    {
      title: call.say(TEXTS.document),
      // The way back from the document bears the name of the statistics module.
      cell: (document) => documentLink(document, label(call, 'stats_module_name')),
    },
    { title: call.say(TEXTS.sections), cell: sections },
    { title: call.say(TEXTS.relevance), cell: (document) => relevance(call, document) },
    { title: call.say(TEXTS.reads), cell: ({ reads }) => reads, atEnd: true },
    { title: label(call, 'main_actions'), cell: (document) => actions(call, document), atEnd: true },
  ]);
}

export function mostCited(call: Call) {
  // One flat list with an id for each mention: documents that name a and b, and b alone, give a,
  // b, b, so b counts 2 and a counts 1. The count is one of documents as long as no document lists
  // an entity twice.
  const cited = call
    .table('capitalized-documents')
    .all()
    .filter(({ status }) => status !== 'trash')
    .flatMap(({ entities }) => entities);
  // It starts from the stored entities, so a mention of one that is gone counts for nothing. An
  // entity that nobody cites has a count of 0 and still fills a row when fewer than four are
  // cited.
  const entities = call
    .table('entities')
    .all()
    .map(({ id, title: name }) => ({ id, name, count: cited.filter((other) => other === id).length }))
    .toSorted((one, other) => other.count - one.count)
    .slice(0, LENGTH / 2);
  // Used for a click on a name and for the first entity when the report appears. It ends with a
  // semicolon because the link puts "return false" behind it.
  const show = (id: string) =>
    js`ViewBridge.createStateView(${{ type: 'TYPE_ENTITY', ids: { [Consts.TYPE_ENTITY]: id }, absolute: true, target: '#cited_entity' }});`;
  // The browser's "back" takes it away, too, and asks whoever has written something there.
  const enlarge = (id: string) =>
    js`ComponentBridge.createComponentFullScreen(${{
      module: 'corvex',
      component: 'entity/entity-viewer',
      componentName: 'EntityViewer',
      componentOptions: { propValues: { entityModel: { id } } },
    }}).then(() => {
      const back = Object.assign(document.createElement('button'), {
        type: 'button', className: 'mdc-button onto-back', textContent: ${label(call, 'bridge_back')},
        onclick: () => history.back(),
      });
      document.querySelector('.bridged-component-full').before(back);
      const end = new AbortController();
      window.addEventListener('keydown', ({ key }) => {
        if (!back.isConnected) end.abort();
        else if (key === 'Escape' && !document.querySelector('[id^="q-portal"]')) history.back();
      }, { signal: end.signal });
    })`;
  // This too must end with a semicolon, as the script that shows the first entity is joined
  // directly to it.
  const help = js`Qiv.getY().use('qivHelpBoxView', () =>
    new HelpBoxView('#cited_help', ${call.say(TEXTS.about)}, ${call.say(TEXTS.counting)}).draw());`;
  // The two empty elements stand before the script that fills them. Without entities only the help
  // is drawn, for there is no first one to show.
  return html`${table(entities, [
      {
        title: call.say(TEXTS.entity),
        cell: ({ id, name }) =>
          html`<a href="/m/#entities/${id}" onclick="${show(id)} return false">${name}</a>`,
      },
      { title: call.say(TEXTS.documents), cell: ({ count }) => count, atEnd: true },
      {
        title: label(call, 'main_actions'),
        cell: ({ id, name }) =>
          buttonBar([
            {
              label: labelled(call, call.say(TEXTS.enlarge), name),
              icon: 'resize-full',
              look: 'icon',
              onclick: enlarge(id),
            },
          ]),
        atEnd: true,
      },
    ])}
    <div id="cited_help"></div>
    <div id="cited_entity"></div>
    ${script(help + (entities[0] ? show(entities[0].id) : ''))}`;
}
