/*
 * Publishes ColorMap and Matrix_D3 after the AbstractGraphic unit has been evaluated.
 */
import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { ColorMap } from '@classic/widget/graphic/color-map/color-map';
import { Matrix_D3 } from '@classic/widget/graphic/color-map/matrix';

export default publish({ ColorMap, Matrix_D3 });
