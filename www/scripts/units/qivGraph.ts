/*
 * Publishes the Flare graph and its double-click, right-click and toolbox handlers after the
 * AbstractGraphic unit.
 */
import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { Flare } from '@classic/widget/graphic/concept-graph/flare';
import { qiv_js_dbclick, qiv_js_rclick, qiv_js_toolbox } from '@classic/widget/graphic/concept-graph/toolbox';

export default publish({ Flare, qiv_js_dbclick, qiv_js_rclick, qiv_js_toolbox });
