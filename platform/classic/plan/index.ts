/*
 * Serves the page where sections are administered, with a tree beside the settings of the chosen
 * section. Choosing in the tree makes the browser ask for `settings`, and the button posts the
 * form to `save_settings`. That action reconciles what was sent with what is now stored and
 * changes the section in place. The form carries the values that it opened with, so after a save
 * the browser either renews them or fetches the settings again.
 */
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import type { ClassicModule } from '../../core/classic-module';
import { form } from '../pieces/form';
import { label } from '../pieces/labels';
import { keepOthersChanges, openedWith } from '../pieces/opening';
import { buttonBar, header } from '../pieces/page';
import { bouquetField, sectionField } from '../pieces/pickers';
import { js, script } from '../pieces/script';
import { documentsIn } from '../pieces/section-tree';

const TREE = 'ajax.php?mod=main&action=get_json_tree&count=1&allow_root=1&allow_read_only=1';

const hint = (call: Call) =>
  html`<p class="classic-card__empty">
    ${call.say(words('Choose a section in the tree to see its settings.', 'Choisissez une rubrique dans l’arbre pour voir ses réglages.'))}
  </p>`;

/**
 * A choice in the tree loads that section's settings into the card beside it, and with nothing
 * chosen the id 0 is asked for. A change to the selected section replaces only the heading, so
 * what has been changed in the form stays.
 */
const start = (call: Call) => js`{
  const tree = new jsonTreeView({
    id: 'tree_plan',
    jsonUrl: ${TREE},
    mainLabel: ${label(call, 'main_tree_label')},
    quickAccessMode: true,
    listMode: true,
    inlineSearch: true,
    toolsbar: true,
    details: '#plan_settings',
    values: ${call.asked.list('id_rubrique')},
    onBuildLink: () => 'treeNodeClickController(this)',
  });
  const { controller } = tree;
  // A parallel view may show meanwhile, which has elements of the same names.
  const settings = () => tree.element.closest('.classic-explorer').querySelector('#plan_settings');
  const show = () => {
    const place = { mod: 'plan', id_rubrique: controller.getSelectedIds()[0] ?? 0 };
    Qiv.getView().setContextParams(Qiv.IOTOOLS.stringifyRequest(place), true);
    const data = { ...place, action: 'settings', current_path: JSON.stringify(place) };
    Qiv.IOTOOLS.jsonUpdate('ajax.php', { data }, settings(), true);
  };
  controller.on('list-item-select', show);
  controller.on('section-changed', ({ id }) => {
    if (controller.getSelectedIds().includes(String(id)))
      settings().querySelector('h2')?.replaceChildren(controller.getDataNodeById(id).n);
  });
}`;

/**
 * The form's id is read from the pressed button, so one text serves every form. The answer goes
 * into the status element, not over the form.
 */
const SAVE =
  "Qiv.IOTOOLS.jsonUpdate('ajax.php', { method: 'POST', form: { id: this.form.id } }, this.form.querySelector('[role=status]'), true)";

/** Parallel views may show the settings of the same section: each form has a name of its own. */
let forms = 0;

/** Stands in the form until the next press there. */
const saved = (call: Call, formId: string) =>
  html`${call.say(words('The settings are saved.', 'Les réglages sont enregistrés.'))}${script(js`{
    const form = document.forms[${formId}];
    form?.addEventListener('click', () => form.querySelector('[role=status]').replaceChildren(), { once: true });
  }`)}`;

function settings(call: Call): Html {
  const section = call.table('rubriques').get(call.asked.text('id_rubrique'));
  // The page may be opened without a section, and then the hint stands where the form would be.
  if (!section) return hint(call);
  const { id, name, bouquets = [], seeAlso = [] } = section;
  const formId = `plan_form_${++forms}`;
  const count = documentsIn(call, id).length;
  // The status has its notice from the start when the request says `saved`: the redraw after a
  // save makes a new form, which would otherwise show none.
  const fields = [
    html`<div class="classic-field">
      <h2>${name}</h2>
      <span class="help-block"
        >${call.say(words(`Documents filed here: ${count}`, `Documents classés ici : ${count}`))}</span
      >
    </div>`,
    sectionField(call, {
      name: 'see_also',
      label: call.say(words('See also', 'Voir aussi')),
      ids: seeAlso,
    }),
    bouquetField(call, {
      name: 'bouquets',
      label: call.say(words('Sources that feed it', 'Sources qui l’alimentent')),
      ids: bouquets,
    }),
    html`<div class="section-field">
      <div role="status">${call.asked.has('saved') && saved(call, formId)}</div>
      ${buttonBar([{ label: call.say(words('Save', 'Enregistrer')), look: 'main', onclick: SAVE }])}
    </div>`,
  ];
  // `form` comes back with the save so that the answer can address this very form. The lists noted
  // as opened are the same ones that the two pickers draw.
  const hidden = {
    mod: 'plan',
    action: 'save_settings',
    form: formId,
    id_rubrique: id,
    ...openedWith({ seeAlso, bouquets }),
  };
  return form(formId, hidden, fields, true);
}

/** The administration of the sections that documents are filed in. */
export default {
  page: (call) => ({
    jsFiles: ['scripts/qivTreeView.js'],
    js: start(call),
    right: html`${header(label(call, 'plan_module_name'))}
      <div class="classic-explorer">
        <div class="classic-card"><div id="tree_plan"></div></div>
        <div class="classic-card" id="plan_settings">${settings(call)}</div>
      </div>`,
  }),

  settings: (call) => ({ html: settings(call) }),

  save_settings(call) {
    const { asked } = call;
    const section = call.find('rubriques', asked.text('id_rubrique'));
    const sent = { seeAlso: asked.list('_CF_see_also'), bouquets: asked.list('_CF_bouquets') };
    // A section may lack either list, so empty ones stand in before the comparison.
    const { seeAlso, bouquets } = keepOthersChanges(call, { seeAlso: [], bouquets: [], ...section }, sent);
    // Every id but 0 is looked up before the section is touched, so the assignment below must stay
    // after both loops.
    for (const id of seeAlso) if (id !== '0') call.find('rubriques', id);
    for (const id of bouquets) call.find('bouquets', id);
    Object.assign(section, { seeAlso, bouquets });
    const formId = asked.text('form');
    // The form stays open: what is changed next is compared with what it shows now.
    const noteOpened = js`document.forms[${formId}]?.elements.opened.setAttribute('value', ${openedWith(sent).opened});`;
    // Others may have saved something else meanwhile, if only in a parallel view.
    const showAgain = js`Qiv.IOTOOLS.jsonUpdate('ajax.php',
      { data: { mod: 'plan', action: 'settings', id_rubrique: ${section.id}, saved: 1 } },
      document.forms[${formId}]?.parentElement, true);`;
    // If the lists to be stored equal those sent, the open form is right and only its `opened` is
    // renewed. If 1 and 2 were sent but 1, 2 and 5 result, the form is out of date and is fetched
    // again. The order of the ids counts in this comparison.
    const isShown = JSON.stringify(sent) === JSON.stringify({ seeAlso, bouquets });
    return { html: saved(call, formId), js: isShown ? noteOpened : showAgain };
  },
} satisfies ClassicModule;
