/*
 * Passes Quasar's color picker on unchanged as this module's default export.
 */
import { QColor } from 'quasar';

export default QColor;
