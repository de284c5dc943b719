/*
 * Publishes the conversation view, its Overview and the Paginator widget together as one unit.
 */
import { conversation } from '@classic/document/conversation/conversation';
import { Overview } from '@classic/document/conversation/overview';
import { publish } from '@classic/shell/publish';
import { Paginator } from '@classic/widget/paginator';

export default publish({ conversation, Overview, Paginator });
