/*
 * Starts following documents as soon as it is evaluated, then publishes the article list, mailer
 * view and tab classes.
 */
import './qivDiffGlobals';
import './qivDocumentView';
import { ArticleList } from '@classic/document/list/article-list';
import { followDocuments } from '@classic/document/list/follow-documents';
import { MailerView } from '@classic/document/list/mailer-view';
import { TabManager } from '@classic/document/list/tab-manager';
import { ArticleTab, ListTab, QivTab } from '@classic/document/list/tabs';
import { publish } from '@classic/shell/publish';

// The promise is not awaited, so publishing goes on at once and a rejection ends as a console
// warning.
followDocuments().catch(console.warn);

export default publish({ ArticleList, MailerView, TabManager, QivTab, ArticleTab, ListTab });
