/*
 * Gives the widget documentation two examples of pickers, each built by a function, so that
 * importing the module creates no view and every call makes a new one.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import RecipientsPickerView from './views/email/email-list.view';
import UserPickerView from './views/user/user-list.view';

export default {
  name: 'Chip pickers',
  set: 'Shared views',
  text: 'What is chosen stands in chips; a field finds more.',
  examples: [
    { title: 'Users', view: () => new UserPickerView({ ids: [1, 2] }) },
    {
      title: 'Who gets an e-mail',
      view: () => new RecipientsPickerView({ emails: ['AddressbookContact:0:ada@example.org'] }),
    },
  ],
} satisfies WidgetDoc;
