import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { change } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { Module } from '@classic/page/modules/module';
import { pageView } from '@classic/page/page-view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'users.delete_user': { fields: { id_user: string } };
  }
}

/** The administration of people. The server draws its pages, whose buttons call the two operations. */
export class UsersModule extends Module {
  static readonly NAME = 'UsersModule';

  constructor() {
    super({
      key: 'users',
      sections: {
        users: { text: T('users_section_users') },
        groups: { text: T('users_section_groups'), isSplitted: false },
      },
    });
  }

  /** In the group whose list is shown, if it is one. */
  addUser(group = ''): void {
    showQIVDialog(
      `ajax.php?${stringifyRequest({ mod: 'users', action: 'new_user', group })}`,
      async function () {
        await this.submit();
        pageView.refresh();
        // The group whose list is shown may be another one.
        SnackBarModule().success(T('users_added'));
        return true;
      },
      'NewUser',
      htmlLabel('users_add'),
      { modal: true, validateLabel: htmlLabel('users_add') },
    );
  }

  deleteUser(id: string, name: string): void {
    const remove = async () => {
      await change('users.delete_user', { id_user: id });
      pageView.refresh();
      return true;
    };
    showConfirmDialog(htmlLabel('users_delete_question', name), remove, htmlLabel('users_delete'), {
      validateLabel: htmlLabel('main_delete'),
    });
  }
}
