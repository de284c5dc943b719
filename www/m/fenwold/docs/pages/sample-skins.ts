/*
 * Supplies four made-up skins for the documentation's pages, and a handler that logs the choice.
 * The skins come from one builder and differ in id, name, two colours and the number of affected
 * newsletters.
 */
import type { SkinRecord } from '@/corvex/helpers/newsletter-model';

/**
 * `ground` colours the header alone, while `titles` colours the titles of both sections and
 * articles. The id doubles as the count of newsletters, so Forest, with id 3, affects 3. Colours
 * are written without "#".
 */
const skin = (id: number, name: string, ground: string, titles: string): SkinRecord => ({
  id,
  name,
  configuration: {
    skin_header_background: ground,
    skin_content_background: 'ffffff',
    skin_content_section_title_font: 'Helvetica',
    skin_content_section_title_size: '14px',
    skin_content_section_title_color: titles,
    skin_content_articles_title_size: '18px',
    skin_content_articles_title_color: titles,
    skin_content_articles_title_align: 'left',
    skin_content_article_content_size: '11px',
    skin_content_article_content_color: '484848',
    skin_footer_title_align: 'center',
    skin_footer_border_top_style: 'none',
    skin_footer_border_top_width: null,
  },
  affectedNewsletters: id,
  permissions: { edit: true, delete: true },
});

export const SKINS = [
  skin(1, 'Paper', 'ffffff', '000000'),
  skin(2, 'Harbour', '14213d', 'fca311'),
  skin(3, 'Forest', '1e5945', '6a994e'),
  skin(4, 'Brick', '9a3412', '9a3412'),
];

// oxlint-disable-next-line no-console -- the pages only show that a choice arrives
export const onSkinChange = (data: unknown): void => console.log('skinChange : ', data);
