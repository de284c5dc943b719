/*
 * Publishes the Timeline_D3 graphic and the RandomData generator after the AbstractGraphic unit.
 */
import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { RandomData } from '@classic/widget/graphic/timeline/random-data';
import { Timeline_D3 } from '@classic/widget/graphic/timeline/timeline';

export default publish({ RandomData, Timeline_D3 });
