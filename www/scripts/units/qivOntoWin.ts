/*
 * Publishes showOntoWin apart from the larger popup unit.
 */
import { showOntoWin } from '@classic/mod/onto/onto-window';
import { publish } from '@classic/shell/publish';

export default publish({ showOntoWin });
