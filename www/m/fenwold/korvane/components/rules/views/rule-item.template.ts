/*
 * Turns a rule into the markup of its list entry: a one-line sentence and, hidden at first, the
 * details. Conditions and actions are first translated into phrases with the help of the
 * configuration, and both parts are drawn from the same phrases, so they can't contradict each
 * other. Entries without a translation are left out. The caller supplies what stands before the
 * name and the name itself, and decides whether each condition shows a verdict.
 */
import type { RuleConfigItem } from '@/corvex/models/rule-config.model';
import type Rule from '@/corvex/models/rule.model';
import { html, type Html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { iconButton } from '@/ui/core/icon-button';
import { getContextFieldDef } from '@/ui/form/context';
import { TRIGGERS, type RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import {
  ALWAYS,
  delayLabel,
  getTranslatedAction,
  getTranslatedCondition,
  inTwoColumns,
  needsValue,
  scaleOf,
} from '@/fenwold/korvane/components/rules/rule-texts';

type Setting = Omit<RulesSetting, 'shadowCollection'>;

interface Phrase {
  text: Html;
  /** The condition holds for the document that the rules were tried on. */
  match?: boolean;
}

/** A value that is stored as a key shows under the label that its field offers it by. */
function term(
  value: string | number | null | undefined,
  parameters?: RuleConfigItem['parameters'],
): HtmlValue {
  // Only missing and empty values are dropped; a plain falsy test would lose the number 0 as well.
  if (value === undefined || value === null || value === '') return null;
  // Values of these three types are shown as they come, without a lookup. For others the key is
  // turned into its label, where an entry in `options` beats one of the same key in the scale. A
  // key that has no label shows itself.
  const { type, options } = parameters ?? {};
  const isLabel = type === 'select' || type === 'date' || type === 'treeview';
  const label = isLabel
    ? undefined
    : new Map(Object.entries({ ...scaleOf(type), ...options })).get(String(value));
  // Paths have commas between them, and no blanks where a line could end.
  const text = type === 'sharepoint_export' ? String(value).replaceAll(',', ', ') : value;
  return html` <b>${label ?? text}</b>`;
}

function conditionsOf(rule: Rule, { configConditions }: Setting): Phrase[] {
  // With this operator the conditions don't count, even if the rule still holds some, so none are
  // shown.
  if (Number(rule.get('operator')) === ALWAYS) return [];
  return rule.get('conditions').models.flatMap(({ attributes }) => {
    const { target, operator, value } = getTranslatedCondition(attributes, configConditions);
    if (!target) return [];
    // An operator that needs no value gives false here, which keeps a leftover value out of the
    // sentence.
    const compared =
      needsValue(attributes.operator) && term(value, configConditions[attributes.target]?.parameters);
    return { text: html`${target} ${operator}${compared}`, match: attributes.match === true };
  });
}

function actionsOf(rule: Rule, { configActions }: Setting): Phrase[] {
  return rule.get('actions').models.flatMap(({ attributes }) => {
    const { action, parameter, value } = getTranslatedAction(attributes, configActions);
    if (!action) return [];
    const { parameters } = configActions[attributes.action]!;
    // A delay, where there is one, follows the parameter behind a plus sign.
    return {
      text: html`${action}${term(parameter, parameters)}${value && html` +${term(delayLabel(value))}`}`,
    };
  });
}

/**
 * The separator stands before each phrase but the first: three phrases read "a · b · c".
 */
const inARow = (phrases: Phrase[]) => phrases.map(({ text }, index) => html`${index > 0 && ' · '}${text}`);

const icon = (name: string, label: string) => html`<i class="${name}" role="img" aria-label="${label}"></i>`;

/**
 * A missing result counts as not met.
 */
const verdict = (isMet?: boolean) =>
  isMet
    ? icon('icon-done ruleItem_yes', t('korvane:rules.yes'))
    : icon('icon-close ruleItem_no', t('korvane:rules.no'));

function triggers(rule: Rule, { context }: Setting): Html {
  const entry = (name: (typeof TRIGGERS)[number]) => {
    // A trigger that the context doesn't describe has no title and gets no line.
    const title = getContextFieldDef(name, context)?.title;
    return title && html`<li>${verdict(Boolean(rule.get(name)))}<span>${t(title)}</span></li>`;
  };
  return html`<dt>${t('korvane:rules.label-triggers')}</dt>
    <dd>
      <ul class="ruleItem_triggers">
        ${TRIGGERS.map(entry)}
      </ul>
    </dd>`;
}

interface Layout {
  /** What stands before the name, and the name itself. */
  lead: Html;
  name: Html;
  /** Each condition says whether it holds. */
  isChecked?: boolean;
}

/** A rule as one sentence, above its details. */
export function ruleTemplate(rule: Rule, setting: Setting, { lead, name, isChecked }: Layout): Html {
  const [conditions, actions] = [conditionsOf(rule, setting), actionsOf(rule, setting)];
  const operator = getContextFieldDef('operator', setting.context)?.choices?.[rule.get('operator')];
  // How conditions combine matters only from two on, so a single one is introduced by "if". With
  // none, the operator's own text stands alone, and the dash in the sentence appears only for
  // several.
  const opening = conditions.length === 1 ? t('korvane:rules.if') : operator;
  // An empty column gives no list at all, so a rule without conditions leaves no empty markup
  // behind.
  const column = (phrases: Phrase[]) =>
    phrases.length > 0 &&
    html`<ul>
      ${phrases.map(({ text, match }) => html`<li>${isChecked && verdict(match)}<span>${text}</span></li>`)}
    </ul>`;
  // The chips' place stays empty here. Triggers are listed only without a scenario, and the
  // operator is repeated in the details unless there is exactly one condition, for which it says
  // nothing.
  return html`<div class="ruleItem ${!rule.get('enabled') && 'ruleItem--off'}">
    <div class="ruleItem_head">
      <div class="ruleItem_dragElement">${lead} ${name}</div>
      ${!rule.get('enabled') && html`<span class="ruleItem_state">${t('korvane:rules.disabled')}</span>`}
      <span class="ruleItem_rubriques__chips"></span>
      ${iconButton('icon-angle-down', t('korvane:rules.details', { name: rule.get('name') }), { class: 'ruleItem_toggle' })}
    </div>
    <p class="ruleItem_sentence">
      ${opening}${conditions.length > 1 ? ' – ' : ' '}${inARow(conditions)}
      ${icon('icon-arrow-forward', t('korvane:rules.then'))} ${inARow(actions)}
    </p>
    <dl class="ruleItem_detail" hidden>
      ${!setting.scenarioId && triggers(rule, setting)}
      <dt>${t('korvane:rules.label-conditions')}</dt>
      <dd>
        ${conditions.length !== 1 && operator}
        <div class="ruleItem_columns">${inTwoColumns(conditions).map(column)}</div>
      </dd>
      <dt>${t('korvane:rules.label-actions')}</dt>
      <dd>
        <ul>
          ${actions.map(({ text }) => html`<li><span>${text}</span></li>`)}
        </ul>
      </dd>
      ${
        rule.get('comment') &&
        html`<dt>${t('korvane:rules.label-comment')}</dt>
          <dd class="ruleItem_comment">${rule.get('comment')}</dd>`
      }
    </dl>
  </div>`;
}
