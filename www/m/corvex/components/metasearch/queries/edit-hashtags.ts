import { Consts } from '@/consts';
import { hasModule, loadModule } from '@/lib/modules';
import { Region, type AnyView } from '@/lib/mvc';
import { metasearchChannel } from '@/message-channels';

interface HashtagPicker extends AnyView {
  controller: { showPopup(): void };
}

type PickerClass = new (options: object) => HashtagPicker;

const PICKER = 'corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';

/** Lets the user change a query of hashtags in their picker. Answers false where there is none. */
export async function editHashtags(
  element: HTMLElement,
  value: string,
  onChange: (text: string) => void,
): Promise<boolean> {
  if (!hasModule(PICKER)) return false;
  const Picker = await loadModule<PickerClass>(PICKER);
  const picker = new Picker({
    canView: true,
    canAdd: true,
    noField: true,
    readonly: false,
    dataType: 'advanced_query',
    value,
  });
  const container = document.createElement('div');
  container.className = 'textSelectField_hashtagAutocompleteContainer';
  element.append(container);
  const region = new Region({ el: container });
  region.show(picker);
  picker.on('input', (text: string) => onChange(text));
  picker.on('popup-hide', () => {
    region.destroy();
    container.remove();
  });
  picker.controller.showPopup();
  metasearchChannel.trigger(Consts.MS_FILTERSTIMER_CLEAR);
  return true;
}

declare module '@/message-channels' {
  interface MetasearchNotifications {
    /** Somebody has begun to edit a term of the query, and has ended. */
    [Consts.MS_FILTERSTIMER_CLEAR](): void;
    [Consts.MS_CLOSED](): void;
  }
}
