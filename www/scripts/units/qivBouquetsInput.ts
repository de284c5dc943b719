/*
 * Loads the dialog unit first, then publishes the BouquetsInput widget.
 */
import './qivDialog';
import { publish } from '@classic/shell/publish';
import { BouquetsInput } from '@classic/widget/bouquets-input';

export default publish({ BouquetsInput });
