import type { QSelect } from 'quasar';
import { onBeforeUnmount, ref } from 'vue';
import { coverPage } from '@/lib/navigation/steps';
import Platform from '@/ui/zelk/plugins/Platform';

/** On a phone, the browser's "back" closes an open menu alone. On a desk, whoever goes back has turned away from it. */
export function useMenuStep(hide: () => void) {
  let uncover: (() => void) | undefined;
  const goBack = () => {
    hide();
    return true;
  };
  const end = () => uncover?.();
  onBeforeUnmount(end);
  return {
    begin() {
      // What opens again while it still fades hasn't told that it closed.
      end();
      uncover = Platform.is.mobile ? coverPage({ goBack }) : undefined;
    },
    end,
  };
}

/** The same for a list to choose from, which takes the answer by `v-bind`. */
export function useSelectStep(select = ref<QSelect>()) {
  const step = useMenuStep(() => select.value?.hidePopup());
  // "Back" has closed it by itself already, and asks only then whose step that was.
  return { ref: select, onPopupShow: step.begin, onPopupHide: () => void setTimeout(step.end) };
}
