/*
 * The sources of the templates that come with the platform. In a source, a name in braces stands for a part of the
 * newsletter ({header}, {summary}, {articles}, {footer}), for one of its texts ({name}, {header_title}, {footer_title},
 * {date}), for a value of its skin, or for a variable that the newsletter fills in.
 */

const skin = (key: string) => `{skin_configuration.skin_${key}}`;

const ground = (part: string) => `background: #${skin(`${part}_background`)};`;

const lettering = (part: string) => `
    font: ${skin(`${part}_style`)} ${skin(`${part}_size`)}/1.4 ${skin(`${part}_font`)};
    color: #${skin(`${part}_color`)};
    text-align: ${skin(`${part}_align`)};
  `;

const borders = (part: string) =>
  ['top', 'bottom']
    .map((side) => {
      const line = (property: string) => skin(`${part}_border_${side}_${property}`);
      return `\n    border-${side}: ${line('width')} ${line('style')} #${line('color')};`;
    })
    .join('');

const COMMON = `
  body { ${ground('content_general')} }
  .header { ${ground('header')} }
  .header h1 {${lettering('header_newsletter_title')}}
  .header .date {${lettering('header_sending_date')}}
  .header .subtitle {${lettering('header_subtitle')}}
  .summary { ${ground('summary')} }
  .summary h2 {${lettering('summary_title')}}
  .summary h3 {${lettering('summary_sections')}}
  .summary li {${lettering('summary_articles')}}
  .articles { ${ground('content')} }
  .articles h2 { ${ground('content_section_title')}${lettering('content_section_title')}}
  .articles h3 { ${ground('content_articles_title')}${lettering('content_articles_title')}}
  .articles .text {${lettering('content_article_content')}}
  .footer { ${ground('footer')} }
  .footer .title {${lettering('footer_title')}}
  .footer .subtitle {${lettering('footer_subtitle')}}`;

const BORDERS = `
  .header {${borders('header')}
  }
  .footer {${borders('footer')}
  }`;

const source = (styles: string, opening = '') => `<style>${COMMON}${styles}
</style>
<div class="newsletter">${opening}
  {header}
  {summary}
  {articles}
  {footer}
</div>
`;

export const SIMPLE_SOURCE = source('');

export const SUMMARY_SOURCE = source(`${BORDERS}
  .summary { margin: 24px 32px 0; border: 1px solid #d5dbe1; }
  .summary ul { list-style: decimal; }`);

export const MODERN_SOURCE = source(
  `${BORDERS}
  .newsletter { margin: 16px; }
  .issue { margin: 0 0 8px; font: 12px Arial; text-align: right; }
  .header { border-radius: 16px 16px 0 0; }
  .articles article { padding: 16px; border-radius: 12px; box-shadow: 0 1px 4px #0003; }`,
  '\n  <p class="issue">{custom_variables.issue}</p>',
);
