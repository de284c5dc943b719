/* The widget that shows a stored analysis: its content, and its form. */
import type { AnyGraphicConfig } from '@classic/widget/graphic/factory';
import { categoryOf, CRITERIA } from '../../analyses/criteria';
import { progressionIn } from '../../analyses/figures';
import { linkTo } from '../../analyses/links';
import { UNITS } from '../../analyses/periods';
import { analysesOf, lookUpAnalysis, progressOf } from '../../analyses/runs';
import { axisId, axisOf, Study, type Value } from '../../analyses/study';
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText, type FormValues } from '../../core/form';
import { html } from '../../core/html';
import { words, type Words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import type { Widget } from '../../data/widgets';
import { checkBox, selectField } from './form';
import { graphic } from './graphics';
import { label } from './labels';
import { dateTime } from './page';
import { countOf, openingInWidget, queryOf } from './workbench';

const GRAPHS: Record<string, Words> = {
  list: words('List', 'Liste'),
  cloud: words('Cloud', 'Nuage'),
  carto: words('Cartography', 'Cartographie'),
  Bar: words('Columns', 'Colonnes'),
  HBar: words('Bars', 'Barres'),
  Line: words('Lines', 'Courbes'),
  Pie: words('Pie', 'Camembert'),
  Doughnut2D: words('Ring', 'Anneau'),
  mood: words('Opinions', 'Opinions'),
  Gis: words('Map', 'Carte'),
  colormap: words('Colour map', 'Carte de couleurs'),
};

const LISTED = 12;
const SLICES = 6;

/** From "concept;Person,12,top_|_Place_|_5". Without any picked value the categories restrict. */
function readSide(study: Study, text: string, unit: string) {
  const [head = '', ...picked] = text.split(',');
  const [name = '', ...categories] = head.split(';');
  const axis = axisOf(name, unit);
  const all = study.values(axis);
  const ofCategory = (...wanted: string[]) => all.filter(({ id }) => wanted.includes(categoryOf(id, study)));
  const ids = picked.flatMap((item) => {
    const [, category, count] = item.split('_|_');
    return count
      ? ofCategory(category!)
          .slice(0, Number(count))
          .map(({ id }) => id)
      : item;
  });
  const values =
    picked.length > 0
      ? all.filter(({ id }) => ids.includes(id))
      : categories.length > 0
        ? ofCategory(...categories).slice(0, LISTED)
        : undefined;
  return { axis, values };
}

const idsOf = (values: Value[] = []) => values.map(({ id }) => id).join();

function list(study: Study, analysis: Analysis, values: Value[], hasProgression: boolean) {
  const progression = progressionIn(study);
  const line = (value: Value) => {
    const { progr } = progression(value);
    return html`<li>
      <a href="#" onclick="${openingInWidget(linkTo(analysis, value))}; return false">${value.label}</a>
      <small>${countOf(study.call, value.documents.length)}</small>
      ${hasProgression && html`<span>${progr > 0 && '+'}${progr}%</span>`}
    </li>`;
  };
  return html`<ul class="space-list nlyz-viewer__list">
    ${values.map(line)}
  </ul>`;
}

function drawing(study: Study, analysis: Analysis, { id, settings }: Widget) {
  const [graphType, unit, projected] = [
    asText(settings.graph),
    asText(settings.dt_unit),
    asText(settings.crit2),
  ];
  const { axis, values } = readSide(study, asText(settings.crit), unit);
  const other = projected ? readSide(study, projected, unit) : undefined;
  if (graphType === 'list')
    return list(
      study,
      analysis,
      values ?? study.values(axis).slice(0, LISTED),
      Boolean(settings.progression),
    );
  const isRound = graphType === 'Pie' || graphType === 'Doughnut2D';
  const url = queryOf({
    action: 'graphdata',
    in_widget: '1',
    nid: analysis.id,
    graphType,
    crit: other ? axis.name : axisId(axis),
    // The opinions of all its documents are one row.
    ID:
      graphType === 'mood' && !other
        ? idsOf(values ?? study.values(axis)).replaceAll(',', '~')
        : idsOf(values),
    ...(other && { projection: axisId(other.axis), IDS: idsOf(other.values) }),
    ...(settings.normdata === true && { norm_data: '1' }),
    ...(settings.progression === true && graphType === 'cloud' && { mode: 'trend' }),
    nb: String(values && !other ? values.length : isRound ? SLICES : LISTED),
    // A pie stands for the whole.
    ...(isRound && { usingothers: '1' }),
  });
  const cfg: AnyGraphicConfig = {
    url,
    width: '100%',
    height: graphType === 'Gis' ? 340 : '340px',
    zoom: 1,
    ms: other !== undefined || graphType === 'carto',
  };
  if (graphType === 'cloud') return graphic(`chart_${id}`, 'cloud', { url, baseFontSize: 8 });
  if (graphType === 'Gis' || graphType === 'colormap') return graphic(`chart_${id}`, graphType, cfg);
  return graphic(`chart_${id}`, 'fusionchart', {
    ...cfg,
    graphType,
  });
}

export function MyNlyzViewer(call: Call, widget: Widget): ClassicAnswer {
  const analysis = lookUpAnalysis(call, asText(widget.settings.nlyzId));
  if (!analysis) {
    const text = words(
      'Configure this widget to choose an analysis.',
      'Configurez ce widget pour choisir une analyse.',
    );
    return { html: html`<p>${call.say(text)}</p>` };
  }
  const YUIParam = { analyseId: analysis.id };
  if (analysis.run) {
    const { progress } = progressOf(analysis);
    const text = words(`Reading the documents: ${progress}%`, `Lecture des documents : ${progress} %`);
    return { YUIParam: { ...YUIParam, messageWait: call.say(text) } };
  }
  const study = Study.of(analysis, call);
  const about = [
    analysis.name,
    countOf(call, study.documents.length),
    analysis.date && dateTime(call, analysis.date),
  ];
  return {
    YUIParam,
    html: html`<p class="lab-info">${about.filter(Boolean).join(' · ')}</p>
      <div class="nlyz-viewer">${drawing(study, analysis, widget)}</div>`,
  };
}

/** The analyses that may be chosen: one's own, and the one that it shows. */
function choicesOf(call: Call, { settings }: Widget): Record<string, string> {
  const shown = lookUpAnalysis(call, asText(settings.nlyzId)) ?? [];
  return Object.fromEntries([shown, analysesOf(call)].flat().map(({ id, name }) => [id, name]));
}

/** The client fills the selectors of the criteria, and keeps the hidden fields. */
export function viewerFields(call: Call, widget: Widget) {
  const { settings } = widget;
  const say = (en: string, fr: string) => call.say(words(en, fr));
  const select = (id: string, text: string, choices: Record<string, string>, value?: unknown) =>
    selectField({ id, name: `_CF_${id}`, label: text, choices, value: asText(value) });
  const side = (key: string, text: string) => {
    const held = asText(settings[key]);
    const { name } = axisOf(held.split(/[;,]/)[0]!);
    return html`${select(`crit_n_${key}`, text, held ? { [name]: call.say(CRITERIA[name].label) } : { '': '---' })}
      <input type="hidden" id="_CF_n_${key}" name="_CF_n_${key}" value="${held}" />
      <div class="nlyz-picker">
        <button type="button" id="n_${key}_selected" class="mdc-button mdc-button--outlined">
          ${label(call, 'nlyz_pick_values')}
        </button>
        <span id="n_${key}_ids" role="status"></span>
      </div>`;
  };
  const flag = (name: string, text: string, checked: unknown) =>
    html`<div class="classic-field" id="d_${name}">
      ${checkBox({ name: `_CF_${name}`, label: text, checked: checked === true })}
    </div>`;
  return html`${select('n_nid', say('Analysis', 'Analyse'), choicesOf(call, widget), settings.nlyzId)}
    ${side('crit', say('What it counts by', 'Ce qu’il compte'))}
    ${side('crit2', say('Projected on', 'Projeté sur'))}
    <div id="d_dt_unit">
      ${select('dt_unit', say('Unit of time', 'Unité de temps'), call.sayAll(UNITS), settings.dt_unit)}
    </div>
    ${select('n_graph', say('Kind of chart', 'Type de graphique'), call.sayAll(GRAPHS), settings.graph)}
    ${flag('n_normdata', say('In per cent', 'En pourcentage'), settings.normdata)}
    ${flag('pr_ind', say('Show how concepts progress', 'Afficher la progression des concepts'), settings.progression)}`;
}

export function readViewerFields(call: Call, widget: Widget): { values: FormValues } | { problem: Words } {
  const sent = (name: string) => asText(call.body[`_CF_${name}`]);
  const [nlyzId, crit, crit2, graph] = [sent('n_nid'), sent('n_crit'), sent('n_crit2'), sent('n_graph')];
  if (!Object.hasOwn(choicesOf(call, widget), nlyzId))
    return { problem: words('Choose an analysis.', 'Choisissez une analyse.') };
  if (crit2 && !crit.includes(','))
    return { problem: words('Choose the values to project.', 'Choisissez les valeurs à projeter.') };
  if (!Object.hasOwn(GRAPHS, graph))
    return { problem: words('Choose a kind of chart.', 'Choisissez un type de graphique.') };
  const flags = { normdata: sent('n_normdata') === 'true', progression: sent('pr_ind') === 'true' };
  return { values: { nlyzId, crit, crit2, graph, dt_unit: sent('dt_unit'), ...flags } };
}
