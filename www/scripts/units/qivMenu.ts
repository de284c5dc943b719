/*
 * Publishes the Menu class, which the controller unit loads first.
 */
import { Menu } from '@classic/shell/menus/menu';
import { publish } from '@classic/shell/publish';

export default publish({ Menu });
