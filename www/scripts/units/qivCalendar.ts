/*
 * Publishes the Calendar widget and re-exports the result as the default.
 */
import { publish } from '@classic/shell/publish';
import { Calendar } from '@classic/widget/calendar/calendar';

export default publish({ Calendar });
