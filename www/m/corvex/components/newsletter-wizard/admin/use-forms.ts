import { getCurrentInstance, nextTick, onMounted, onScopeDispose, reactive, ref, type Ref } from 'vue';
import InputGuard from '@/ui/core/input-guard';
import { takeTyped } from '@/ui/core/typed-parts';
import type { Violation } from '@/lib/server';
import type { AnyView, DeepModel } from '@/lib/mvc';
import Form from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import ArticleListView from '@/corvex/components/newsletter-wizard/articles/article-list.view';
import type { Entry } from './entries';

/**
 * The part of the page that is open, and what is wrong in each. Only the open one has its forms: some fields stand in
 * two parts, and the working copy is all that they share.
 */
export function useForms(
  entries: Readonly<Ref<Entry[]>>,
  getViews: () => (AnyView | undefined)[],
  model: DeepModel,
) {
  const selected = ref('');
  const errors = reactive<Record<string, true | undefined>>({});
  const forms = () => getViews().filter((view) => view instanceof Form);

  /** Notes what was entered, valid or not. */
  function keepInput(): void {
    for (const form of forms()) model.set(form.getValue());
  }

  /** The views are the wizard's steps; here their Enter key leads nowhere. */
  const parentView = { triggerMethod: () => undefined };

  const articleList = () => getViews().find((view) => view instanceof ArticleListView);
  const mayLeave = () => articleList()?.mayLeave() ?? forms().every((form) => form.mayLeave());

  const guard = new InputGuard();
  const settleAll = () => (guard.element ? takeTyped(guard.element) : undefined);
  const component = getCurrentInstance()?.proxy;
  onMounted(() => (guard.element = component?.$el as Element | undefined));
  onScopeDispose(() => guard.destroy());

  async function open(name: string): Promise<void> {
    if (name === selected.value) return;
    const settling = settleAll();
    if ((settling && !(await settling)) || !mayLeave()) return;
    keepInput();
    const hadErrors = errors[name];
    if (!forms().every((form) => form.isValid())) errors[selected.value] = true;
    selected.value = name;
    await nextTick();
    if (hadErrors) validateOpenForms();
  }

  function validateOpenForms(): boolean {
    // The one that is asked last leads to its wrong field: that is to be the first one.
    const isValid =
      forms()
        .toReversed()
        .filter((form) => form.validate()).length === 0;
    errors[selected.value] = isValid ? undefined : true;
    return isValid;
  }

  /** Also leads to a part that was left with a wrong value. */
  async function validateCurrentForm(): Promise<boolean> {
    const settling = settleAll();
    if (settling && !(await settling)) return false;
    keepInput();
    if (!mayLeave() || !validateOpenForms()) return false;
    // Something that stood in a field unfinished may have been taken.
    keepInput();
    const unfinished = entries.value.find(({ name }) => errors[name]);
    if (!unfinished) return true;
    await open(unfinished.name);
    return validateCurrentForm();
  }

  /** Marks the parts whose values the server has refused, and opens the first. */
  async function showViolations(violations: Violation[]): Promise<void> {
    const entryOf = ({ propertyPath = '' }: Violation) =>
      entries.value.find(({ fields }) => fields.includes(propertyPath));
    const first = violations.map(entryOf).find(Boolean);
    if (first) await open(first.name);
    const unshown = new Set(
      violations.filter((violation) => !entryOf(violation) || entryOf(violation) === first),
    );
    for (const form of forms()) {
      const own = [...unshown].filter(({ propertyPath = '' }) => propertyPath in form.fields);
      form.setApiErrors(own);
      for (const violation of own) unshown.delete(violation);
    }
    for (const entry of violations.map(entryOf)) if (entry) errors[entry.name] = true;
    if (unshown.size > 0) SnackBarModule().error([...unshown].map(({ message }) => message).join(' '));
  }

  function onInput(): void {
    guard.noteInput();
    keepInput();
    if (forms().every((form) => form.isValid())) errors[selected.value] = undefined;
  }

  return { selected, errors, guard, parentView, open, onInput, validateCurrentForm, showViolations };
}
