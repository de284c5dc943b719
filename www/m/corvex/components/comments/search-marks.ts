import Mark from 'mark.js';

const className = 'comment-text-highlight';

const contents = () => new Mark([...document.querySelectorAll<HTMLElement>('.comment-content')]);

/** Marks a text in the comments on the page. */
export const markComments = (text: string) => contents().mark(text, { className, separateWordSearch: false });

export const unmarkComments = () => contents().unmark({ className });
