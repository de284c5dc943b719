/*
 * Publishes the tag cloud, its temporal form and the TagCloud_D3 word cloud after the
 * AbstractGraphic unit.
 */
import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { TagCloud } from '@classic/widget/graphic/cloud/tag-cloud';
import { TagCloudTemporal } from '@classic/widget/graphic/cloud/temporal-cloud';
import { TagCloud_D3 } from '@classic/widget/graphic/cloud/word-cloud';

export default publish({ TagCloud, TagCloudTemporal, TagCloud_D3 });
