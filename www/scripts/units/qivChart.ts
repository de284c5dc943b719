import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { Chart } from '@classic/widget/graphic/chart/chart';

export default publish({ Chart });
