import { Interface } from '@classic/shell/page/page-view';
import { publish } from '@classic/shell/publish';

export default publish({ Interface });
