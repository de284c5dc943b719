/*
 * Passes Quasar's date picker on unchanged as this module's default export.
 */
import { QDate } from 'quasar';

export default QDate;
