/*
 * A plain list of content blocks, which sets no path or query of its own.
 */
import App from '@/app';
import ContentBlock from '@/corvex/models/content-block.model';
import { Collection } from '@/lib/mvc';

/** @public */
export default class ContentBlocks extends Collection<ContentBlock> {
  static model = ContentBlock;
}

App.setCollections({ ContentBlocks });
