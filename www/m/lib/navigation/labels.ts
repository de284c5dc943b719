/*
 * Turns a state's definition and its data into the texts that name it in the breadcrumb, page
 * title and navigation bar. Fixed labels are translated with `t`, while attributes come through
 * `read`, which gives undefined for data that isn't a model. No label is kept here, so a changed
 * attribute shows at the next call.
 */
import { Consts } from '@/consts';
import { t, textExists } from '@/lib/i18n';
import { Model, type AnyModel } from '@/lib/mvc';
import type { ContextEntry } from './context';
import type { StateConfig, StateDefinition } from './definitions';

function read(model: unknown, attribute: string): string | undefined {
  return model instanceof Model ? ((model as AnyModel).get(attribute) as string | undefined) : undefined;
}

/** The state's name in the breadcrumb. The first way that its definition names decides, even when it gives none. */
export function getBreadcrumbLabel(
  state: StateDefinition,
  data: unknown,
  cfg: StateConfig & { shortModel?: AnyModel },
): string | undefined {
  if (state.breadcrumbLabel) return t(state.breadcrumbLabel);
  if (state.breadcrumbLabelFromModel) return read(data, state.breadcrumbLabelFromModel) || undefined;
  if (state.breadcrumbLabelFromModelI18n) {
    const key = read(data, state.breadcrumbLabelFromModelI18n);
    return key && textExists(key) ? t(key) : undefined;
  }
  if (state.breadcrumbLabelFromCallback) return state.breadcrumbLabelFromCallback(cfg);
  // A state without data holds a plain record, so the name comes from `shortModel`, if there is
  // one.
  return read(data instanceof Model ? data : cfg.shortModel, 'name');
}

export function getPageTitle(entry: ContextEntry | undefined): string {
  const state = entry?.node.nodeDefinition.state;
  if (state?.pageTitleFromModel && entry?.data instanceof Model) {
    return read(entry.data, state.pageTitleFromModel) ?? '';
  }
  return state?.pageTitle ? t(state.pageTitle) : '';
}

/**
 * False means that the definition yields no label; an empty string means that the model lacks the
 * attribute.
 */
export function getNavbarLabel(entry: ContextEntry | undefined): string | false {
  const state = entry?.node.nodeDefinition.state;
  if (state?.navbarLabelFromModel && entry?.data instanceof Model) {
    return read(entry.data, state.navbarLabelFromModel) ?? '';
  }
  return state?.navbarLabel ? t(state.navbarLabel) : false;
}

/** The name of what the current state belongs to: the state above it or, for a group of the home page, its section. */
export function getNavbarSubLabel(entries: readonly ContextEntry[]): string {
  // With a single entry, `parent` takes it and `current` stays undefined, so the answer is empty.
  const [parent, current] = entries.slice(-2);
  if (!parent || !current) return '';
  const isUnderSections = parent.type === Consts.TYPE_SECTIONS_ALL || parent.type === Consts.TYPE_SECTION;
  if (isUnderSections && current.type === Consts.TYPE_GROUP) {
    return read((current.data as AnyModel).get('section'), 'name') ?? '';
  }
  // `||` also turns false into an empty string.
  return getNavbarLabel(parent) || '';
}
