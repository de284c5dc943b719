import { Consts } from '@/consts';
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import { Region } from '@/lib/mvc';
import { metasearchChannel } from '@/message-channels';

/** Lets the user change a query of hashtags in their picker. Answers how to end that from outside. */
export default function editHashtags(
  element: HTMLElement,
  value: string,
  onChange: (text: string) => void,
): () => void {
  const picker = new HashtagAutocomplete({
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
  const end = () => {
    picker.off('popup-hide');
    region.destroy();
    container.remove();
  };
  picker.on('popup-hide', end);
  picker.controller.showPopup();
  metasearchChannel.trigger(Consts.MS_FILTERSTIMER_CLEAR);
  return end;
}

declare module '@/message-channels' {
  interface MetasearchNotifications {
    /** Somebody has begun to edit a term of the query, and has ended. */
    [Consts.MS_FILTERSTIMER_CLEAR](): void;
    [Consts.MS_CLOSED](): void;
  }
}
