/* The settings of the widgets that the server configures: each draws its field, and reads it from the form. */
import { Consts } from '@/consts';
import { UNITS } from '../../analyses/periods';
import type { Call } from '../../core/call';
import { asText, isRecord, type FormValues } from '../../core/form';
import { html, type Html } from '../../core/html';
import { pictureAddress } from '../../core/picture';
import { escapeHtml } from '../../core/web';
import { isWebAddress, NO_ADDRESS } from '../../core/web-address';
import { words, type Words } from '../../core/words';
import { contentOf, documentsOf } from '../../data/widget-contents';
import type { Widget } from '../../data/widgets';
import { pageOf } from '../../domain/topic-pages';
import { readViewerFields, viewerFields } from './analysis-viewer';
import type { DialogTab, Objection } from './answers';
import { groupNames } from './consultation';
import { bouquetsOf, sectionsOf } from './diff-boxes';
import { checkBox, hiddenFields, selectField, textField, type Choices } from './form';
import { SCOPES } from './lab/corpus';
import { label as classicLabel } from './labels';
import { keepOthersChanges, openedWith } from './opening';
import { bouquetField, sectionField } from './pickers';
import { statusChoices } from './status';
import { worldToday } from '../../domain/world-today';

/**
 * Drawing and reading build the same settings from the widget, and `name` is the key under which
 * the value is looked up in the request. `read` returns changes without storing them.
 */
interface Setting {
  /** Of its field. */
  name: string;
  /** What the field holds when it is drawn, which may be a usual value that was never set. */
  shown?: string;
  markup: Html;
  /** What a value makes of the widget's settings, or why it can't be taken. */
  read(value: string): { values: FormValues } | { problem: Words };
}

/**
 * Each type that graphTypesOf can list needs a name here, for ofKind reads it without a check.
 */
const GRAPH_TYPES: Record<string, Words> = {
  Line: words('Lines', 'Courbes'),
  Bar: words('Columns', 'Colonnes'),
  HBar: words('Bars', 'Barres'),
  Doughnut2D: words('Ring', 'Anneau'),
  radar: words('Filled radar', 'Radar plein'),
  lradar: words('Radar', 'Radar'),
};

/** The forms that the same figures can take. */
function graphTypesOf({ settings: { graphType, isTimeGraph } }: Widget): string[] {
  // A stored type offers just its own family: radar offers radar and lradar, while Bar offers Line
  // and Bar over time but HBar, Bar and Doughnut2D otherwise. A type in none of them, such as HBar
  // over time, gives an empty list, and ofKind then draws no chart settings at all.
  const families = isTimeGraph
    ? [['Line', 'Bar']]
    : [
        ['HBar', 'Bar', 'Doughnut2D'],
        ['radar', 'lradar'],
      ];
  return families.find((family) => family.includes(asText(graphType))) ?? [];
}

/** People type "example.org"; an address within the platform begins with "/" or "#". */
const addHttps = (address: string) =>
  address === '' || /^([/#]|[a-z][a-z\d+.-]*:)/i.test(address) ? address : `https://${address}`;
/**
 * Applied after addHttps, which leaves a text with a scheme as it is. So `example.org` arrives
 * with https before it, and a scheme other than mailto is taken only where isWebAddress takes it.
 */
const isLink = (address: string) => isWebAddress(address) || /^(mailto:|[/#])/i.test(address);

/**
 * Makes the fields of one widget, by tab. Both widgetForm and readWidgetForm build them from the
 * widget as it stands at that moment, so a field that its settings no longer call for is neither
 * drawn nor read.
 */
class Settings {
  constructor(
    private readonly call: Call,
    private readonly widget: Widget,
  ) {}

  /** What it shows, and how. */
  general(): Setting[] {
    const { call, widget } = this;
    const name = '_CF_item_name';
    const title: Setting = {
      name,
      shown: widget.name,
      markup: textField({ name, label: call.say(words('Title', 'Titre')), value: widget.name }),
      // The title travels among the settings under `name`, though the widget keeps it outside
      // `settings`; readWidgetForm therefore adds the present title to the settings that it
      // compares.
      read: (value) => ({ values: { name: value.trim() } }),
    };
    return [title, ...this.ofKind()];
  }

  /** Which documents it is computed from. */
  documents(): Setting[] {
    // Only identifiers that start with `diff.` or `nlyz.` get search fields, `diff.pages`
    // excepted. The next test looks for the key `nlyzId` alone, so even an empty value there
    // removes the fields.
    if (!/^(diff|nlyz)\./.test(this.widget.identifier) || this.widget.identifier === 'diff.pages') return [];
    if ('nlyzId' in this.widget.settings) return [];
    const day = words('As dd/mm/yyyy.', 'Sous la forme jj/mm/aaaa.');
    return [
      ...('scope' in this.widget.settings
        ? [this.choice('scope', words('Corpus', 'Corpus'), this.call.sayAll(SCOPES))]
        : []),
      this.text('query', words('Words to search for', 'Mots recherchés')),
      this.text(
        'age',
        words('Age in days', 'Ancienneté en jours'),
        'age_dt_rg',
        words('Counts while no first day is given.', 'Compte tant qu’aucun premier jour n’est indiqué.'),
      ),
      this.text('from', words('Or from', 'Ou du'), 'from_dt_rg', day),
      this.text('to', words('To', 'Au'), 'to_dt_rg', day),
    ];
  }

  /**
   * The widget's type chooses the fields. HTML widgets go on to ofClassicKind by their `qivType`,
   * and from there to ofLabKind; a kind that none of them knows has just its title to set.
   */
  private ofKind(): Setting[] {
    const { call, widget } = this;
    switch (widget.type) {
      case Consts.WIDGET_TYPE_GRAPH: {
        const types = graphTypesOf(widget).map((type) => [type, call.say(GRAPH_TYPES[type]!)]);
        return types.length === 0
          ? []
          : [
              this.choice(
                'graphType',
                words('Kind of chart', 'Type de graphique'),
                Object.fromEntries(types),
              ),
              this.flag('showLegend', words('Show the legend', 'Afficher la légende')),
            ];
      }
      case Consts.WIDGET_TYPE_TAG_CLOUD:
        return [this.count('nbWords', words('Number of words', 'Nombre de mots'), 1, 20)];
      // All three numbers may be zero, and the box then says that no document matches. The two
      // flags share the record `configOptions`, into which read() merges them one after the other.
      case Consts.WIDGET_TYPE_RECENT_DOCUMENTS:
        return [
          this.count('nbArtFull', words('Documents in full', 'Documents en entier'), 0),
          this.count('nbArtSum', words('Documents by their summaries', 'Documents par leur résumé'), 0),
          this.count('nbArtTitle', words('Documents by their titles', 'Documents par leur titre'), 0),
          this.flag('display_source', words('Show sources', 'Afficher les sources'), 'configOptions'),
          this.flag('display_date_article', words('Show dates', 'Afficher les dates'), 'configOptions'),
        ];
      case Consts.WIDGET_TYPE_HTML:
        return this.ofClassicKind();
      case Consts.WIDGET_TYPE_IMAGE:
        return this.ofPicture();
      default:
        return [];
    }
  }

  private ofClassicKind(): Setting[] {
    const { call, widget } = this;
    const atATime = words('Documents at a time', 'Documents à la fois');
    const all = call.say(words('All', 'Tout'));
    switch (widget.settings.qivType) {
      case 'MyRecentKMDocuments':
        // The usual five agrees with lookOf in the boxes, which counts five where `nbDocuments`
        // isn't set.
        return [this.count('nbDocuments', atATime, 1, 5)];
      case 'Notifications':
      case 'KMTimeline':
      case 'Questions':
        // Key 0 stands for all groups. An object lists its whole-number keys first and in rising
        // order, so 0 leads the choices and is what choice() falls back to.
        return [
          this.choice('group', words('Group', 'Groupe'), { 0: all, ...groupNames(call) }),
          this.count('per_page', words('Entries at a time', 'Éléments à la fois'), 1),
        ];
      case 'SourceProfile': {
        const sources = Object.fromEntries(
          call
            .table('sources')
            .all()
            .map(({ id, name }) => [id, name]),
        );
        const views = {
          indexed: classicLabel(call, 'sources_indexed_view'),
          published: classicLabel(call, 'sources_published_view'),
        };
        return [
          this.choice('source_id', words('Source', 'Source'), sources),
          this.choice('view', words('Documents shown', 'Documents affichés'), views),
        ];
      }
      case 'MyPageDiff': {
        const ids = bouquetsOf(widget);
        return [
          {
            name: '_CF_bouquets',
            shown: ids.join(','),
            markup: bouquetField(call, { name: 'bouquets', label: 'Bouquets', ids }),
            read: (bouquets) => ({ values: { bouquets } }),
          },
        ];
      }
      case 'MetaDiffSrchItem': {
        const label = call.say(words('Sections', 'Rubriques'));
        const ids = sectionsOf(call, widget);
        return [
          {
            name: '_CF_sections',
            shown: ids.join(','),
            markup: sectionField(call, { name: 'sections', label, ids }),
            read: (sections) => ({ values: { sections } }),
          },
          this.flag('subsections', words('With their sub-sections', 'Avec leurs sous-rubriques')),
          this.choice('status', words('Status', 'Statut'), { all, ...statusChoices(call) }),
          this.count('display_limit', atATime, 1),
          this.flag('display_classification', words('Show sections', 'Afficher les rubriques')),
        ];
      }
      default:
        return this.ofLabKind();
    }
  }

  /**
   * `most` keeps its number under the same key `nb` for each kind, from 1 to 50 and usually 1.
   * `unit` and `overTime` are functions, so their fields are made only for the kinds that call
   * them.
   */
  private ofLabKind(): Setting[] {
    const { call, widget } = this;
    const most = (en: string, fr: string) => this.count('nb', words(en, fr), 1);
    const unit = () => this.choice('unit', words('Unit of time', 'Unité de temps'), this.call.sayAll(UNITS));
    const overTime = () =>
      this.choice(
        'stype',
        words('Chart over time', 'Graphique dans le temps'),
        this.call.sayAll({ Line: GRAPH_TYPES.Line!, Bar: GRAPH_TYPES.Bar! }),
      );
    switch (widget.settings.qivType) {
      case 'MyNlyzViewer':
        return [
          {
            name: '_CF_n_nid',
            markup: viewerFields(call, widget),
            // The text of `_CF_n_nid` isn't used: its presence in the request is what calls
            // readViewerFields. As the setting has no `shown`, this isn't called while the form is
            // drawn.
            read: () => readViewerFields(call, widget),
          },
        ];
      case 'MyOpinionAnalyzer':
        return [most('Number of companies', 'Nombre d’entreprises'), unit(), overTime()];
      case 'MyTopicAnalyzer':
        return [most('Number of topics', 'Nombre de thèmes'), unit()];
      case 'MySourceIdentifier':
        return [most('Number of sources', 'Nombre de sources')];
      case 'MyBuzzTracker':
        return [
          most('Number of buzzes', 'Nombre de buzz'),
          unit(),
          this.flag(
            'useD3',
            words(
              'Show their spread, in the place of their sources',
              'Afficher leur diffusion plutôt que leurs sources',
            ),
          ),
        ];
      case 'MyCustomTwitterAnalyzerWidget':
        return [
          most('Number of hashtags', 'Nombre de hashtags'),
          unit(),
          overTime(),
          this.flag('useD3', words('Show the network', 'Afficher le réseau')),
        ];
      case 'MyGeoTwitterWidget':
        return [most('Posts at a time', 'Messages à la fois')];
      case 'MyKmStat': {
        const choices = this.call.sayAll({
          group: words('Group', 'Groupe'),
          user: words('Author', 'Auteur'),
        });
        return [this.choice('by', words('Counted by', 'Comptées par'), choices)];
      }
      default:
        return [];
    }
  }

  private ofPicture(): Setting[] {
    const { call, widget } = this;
    const page = pageOf(widget, call);
    const shown: FormValues = {
      ...contentOf(widget, page, worldToday(call), call.language),
      ...widget.settings,
    };
    // Offers the first 30 pictures, and the one now shown even when it comes later; without that
    // exception the field would show the first picture as the chosen one.
    const pictures = documentsOf(page, worldToday(call))
      .filter(({ picture }) => picture)
      .map(({ picture, title }): [string, string] => [pictureAddress(picture), title])
      .filter(([address], index) => index < 30 || address === shown.src);
    const name = '_CF_caption';
    // An empty caption that was set stays empty, for `??` passes over null and undefined only. The
    // title of the picture's document stands in where there is no caption.
    const value = asText(shown.caption ?? pictures.find(([address]) => address === shown.src)?.[1]);
    const widths = Object.fromEntries(['100%', '75%', '50%', '25%'].map((width) => [width, width]));
    return [
      this.choice('src', words('Picture', 'Image'), Object.fromEntries(pictures), shown.src),
      {
        name,
        shown: value,
        markup: textField({ name, label: call.say(words('Caption', 'Légende')), value }),
        // `comment` is derived from the caption and returned with it, so the two change together:
        // it is the escaped caption as a paragraph, or an empty text for an empty caption.
        read: (caption) => ({ values: { caption, comment: caption && `<p>${escapeHtml(caption)}</p>` } }),
      },
      {
        ...this.text('linkTo', words('Address that it leads to', 'Adresse du lien')),
        // Replaces the `read` that text() made. An empty text passes and clears the link, a bare
        // host gets https first, and what isLink refuses becomes a problem.
        read(text) {
          const linkTo = addHttps(text.trim());
          return linkTo && !isLink(linkTo) ? { problem: NO_ADDRESS } : { values: { linkTo } };
        },
      },
      this.choice('width', words('Width', 'Largeur'), widths),
    ];
  }

  /**
   * `name` is given where the request's name doesn't follow from the key: the setting `from` is
   * read from `from_dt_rg`.
   */
  private text(key: string, label: Words, name = `_CF_${key}`, hint?: Words): Setting {
    const { call, widget } = this;
    const value = asText(widget.settings[key]);
    return {
      name,
      shown: value,
      markup: textField({ name, label: call.say(label), value, hint: hint && call.say(hint) }),
      read: (text) => ({ values: { [key]: text.trim() } }),
    };
  }

  private count(key: string, label: Words, least: number, usual = least): Setting {
    const name = `_CF_${key}`;
    const value = asText(this.widget.settings[key] ?? usual);
    const problem = words(
      `${label.en}: enter a number from ${least} to 50.`,
      `${label.fr} : saisissez un nombre de ${least} à 50.`,
    );
    return {
      name,
      shown: value,
      markup: textField({ name, label: this.call.say(label), value, type: 'number' }),
      // Digits are tested first because Number() would also take an empty text as 0 and `1e1` as
      // 10. With a least of 1, both 0 and 51 are refused. A number is returned, not the text.
      read: (text) =>
        /^\d+$/.test(text) && Number(text) >= least && Number(text) <= 50
          ? { values: { [key]: Number(text) } }
          : { problem },
    };
  }

  private choice(key: string, label: Words, choices: Choices, value = this.widget.settings[key]): Setting {
    const name = `_CF_${key}`;
    // A stored value that isn't among the choices shows as the first one. With no choices this is
    // undefined, and the field is passed over when the drawn values are read. hasOwn keeps
    // inherited names such as `toString` from counting as choices.
    const shown = Object.hasOwn(choices, asText(value)) ? asText(value) : Object.keys(choices)[0];
    return {
      name,
      shown,
      markup: selectField({ name, label: this.call.say(label), choices, value: shown }),
      // An unknown choice changes nothing instead of raising an objection.
      read: (chosen) => ({ values: Object.hasOwn(choices, chosen) ? { [key]: chosen } : {} }),
    };
  }

  /** `group` names the record of settings that it stands in. */
  private flag(key: string, label: Words, group?: string): Setting {
    const name = `_CF_${key}`;
    const holder = group ? this.widget.settings[group] : this.widget.settings;
    const checked = isRecord(holder) && Boolean(holder[key]);
    return {
      name,
      shown: String(checked),
      markup: html`<div class="classic-field">
        ${checkBox({ name, label: this.call.say(label), checked })}
      </div>`,
      // Any text but `true` unticks. A request that lacks the field leaves the setting as it is,
      // so unticking has to be sent too. With a group the value comes wrapped in its record, for
      // the function read() to merge.
      read(text) {
        const values = { [key]: text === 'true' };
        return { values: group ? { [group]: values } : values };
      },
    };
  }
}

/** What the fields make of the widget's settings, or the first thing that is wrong with one; those without a text stay. */
function read(
  { settings: stored }: Widget,
  fields: Setting[],
  textOf: (field: Setting) => string | undefined,
): { values: FormValues } | { objection: Objection } {
  const values: FormValues = {};
  for (const field of fields) {
    const text = textOf(field);
    if (text === undefined) continue;
    const result = field.read(text);
    if ('problem' in result) return { objection: [result.problem, field.name] };
    for (const [key, value] of Object.entries(result.values)) {
      // Values from earlier fields go before the stored ones, so two flags of one group add up:
      // after `display_source`, `display_date_article` joins it, and the rest of `configOptions`
      // stays. The merge goes one level deep, and anything but a pair of records is simply
      // replaced.
      const before = values[key] ?? stored[key];
      values[key] = isRecord(before) && isRecord(value) ? { ...before, ...value } : value;
    }
  }
  return { values };
}

export function widgetForm(call: Call, widget: Widget): DialogTab[] {
  const settings = new Settings(call, widget);
  const tabs = [
    ['general', words('General', 'Général'), settings.general()],
    ['documents', words('Documents', 'Documents'), settings.documents()],
  ] as const;
  // What the form shows goes through the same reading as what is sent, so that the two can be
  // compared: an unset `nbDocuments` shows as the text 5 and becomes the number 5, as it will when
  // the form comes back untouched.
  const drawn = read(
    widget,
    tabs.flatMap(([, , fields]) => fields),
    ({ shown }) => shown,
  );
  // Should a shown value fail its own reading, the stored settings alone are noted, for spreading
  // false adds nothing.
  const opened = { ...widget.settings, ...('values' in drawn && drawn.values) };
  // Tabs without fields are dropped before the index is counted, so the hidden fields stand once,
  // in the first tab that is left.
  return tabs
    .filter(([, , fields]) => fields.length > 0)
    .map(([idTab, name, fields], index) => ({
      idTab,
      name: call.say(name),
      html: html`${index === 0 && hiddenFields(openedWith(opened))}${fields.map(({ markup }) => markup)}`,
    }));
}

/** The settings that a request changes, or the first thing that is wrong with them. */
export function readWidgetForm(
  call: Call,
  widget: Widget,
): { values: FormValues } | { objection: Objection } {
  const settings = new Settings(call, widget);
  // Fields that the body doesn't name are skipped, so a request may carry just some of the
  // settings.
  const sent = read(widget, [...settings.general(), ...settings.documents()], ({ name }) =>
    name in call.body ? asText(call.body[name]) : undefined,
  );
  if ('objection' in sent) return sent;
  const values = keepOthersChanges(call, { ...widget.settings, name: widget.name }, sent.values);
  // What was never set, and isn't now, goes on following the usual value.
  return { values: Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined)) };
}
