import { h, type FunctionalComponent } from 'vue';

/** A text of a widget's page, in which code stands between backticks. */
const DocText: FunctionalComponent<{ text: string }> = ({ text }) =>
  text.split('`').map((part, index) => (index % 2 ? h('code', part) : part));
DocText.props = ['text'];

export default DocText;
