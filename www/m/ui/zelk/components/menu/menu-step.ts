import type { QSelect } from 'quasar';
import { onBeforeUnmount, ref } from 'vue';
import { noteAsk } from '@/lib/navigation/leaving';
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
  const cover = () => {
    // What opens again while it still fades hasn't told that it closed.
    end();
    uncover = Platform.is.mobile ? coverPage({ goBack }) : undefined;
  };
  return {
    begin() {
      // A dialog that still loads would open below the menu.
      noteAsk();
      // After a key, the kit gives the focus back to the nearest element with this attribute: a button has none by itself.
      const opener = document.activeElement;
      if (opener instanceof HTMLButtonElement && opener.tabIndex === 0) opener.tabIndex = 0;
      cover();
    },
    cover,
    end,
  };
}

/** The same for a list to choose from, which may open by itself as the user types. It takes the answer by `v-bind`. */
export function useSelectStep(select = ref<QSelect>()) {
  const step = useMenuStep(() => select.value?.hidePopup());
  // "Back" has closed it by itself already, and asks only then whose step that was.
  return { ref: select, onPopupShow: step.cover, onPopupHide: () => void setTimeout(step.end) };
}
