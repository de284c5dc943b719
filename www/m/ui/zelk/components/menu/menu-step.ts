import { onBeforeUnmount } from 'vue';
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
