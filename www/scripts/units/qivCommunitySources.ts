/*
 * Evaluates the reader listener unit first, then publishes the viewers and document parts for
 * community sources, meaning articles, comments and the lists that show them.
 */
import './qivSourcesReaderListener';
import { articleDoc } from '@classic/mod/sources/community/article';
import { commentDoc } from '@classic/mod/sources/community/comment';
import { commentsViewer } from '@classic/mod/sources/community/comments-viewer';
import { communitySourcesViewer } from '@classic/mod/sources/community/viewer';
import { publish } from '@classic/shell/publish';

export default publish({ communitySourcesViewer, articleDoc, commentsViewer, commentDoc });
