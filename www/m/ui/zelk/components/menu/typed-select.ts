import type { QSelect } from 'quasar';
import { ref } from 'vue';
import { useSelectStep } from './menu-step';

/**
 * A list to choose from whose user types what he looks for. The component kit takes `list` by `v-bind`, and `markFirst`
 * as what it does after each answer. By itself it marks nothing that it finds: Enter would close the list, and the text
 * would stand there as if it was chosen.
 */
export function useTypedSelect(select = ref<QSelect>()) {
  /** What Enter and Tab take. On a phone, the kit shows no mark. */
  let first: unknown;
  const mark = (option?: unknown) => {
    first = option;
    select.value?.setOptionIndex(option === undefined ? -1 : 0);
  };

  const markFirst = (text: string) => () => {
    const [found] = select.value?.options ?? [];
    // They take nothing away.
    if (text) mark(found !== undefined && !select.value!.isOptionSelected(found) ? found : undefined);
  };

  const onKeydown = (event: KeyboardEvent) => {
    const { key, shiftKey, target } = event;
    const { options = [], getOptionIndex, toggleOption } = select.value!;
    const index = getOptionIndex();
    if ((target as Element).ariaExpanded !== 'true') return;
    const isTaking = key === 'Enter' || (key === 'Tab' && !shiftKey);
    if (isTaking && first !== undefined) {
      event.preventDefault();
      toggleOption(options[index] ?? first);
    }
    // The kit would close its menu, and with it what it says of a text that finds nothing.
    if (key === 'Enter' && options.length === 0) event.preventDefault();
    // It would go on to nothing, and Enter would do nothing: often only one is offered.
    if (key === 'ArrowDown' && index >= 0 && index === options.length - 1) event.preventDefault();
  };

  /** The kit would keep the text: the next one would join it. */
  const onAdd = () => {
    select.value?.updateInputValue('', true);
    if (first !== undefined) mark();
  };

  // The list is that of an earlier text until the next answer.
  return { list: { ...useSelectStep(select), onAdd, onInput: () => mark(), onKeydown }, markFirst };
}
