import HashtagPickerField from './hashtag-picker-field.view';

interface QueryOptions {
  /** The text of the query. */
  value?: string;
}

/** A field for a query of hashtags. Triggers "change" with its text. */
export default class AdvancedHashtagQueryView extends HashtagPickerField<QueryOptions, string> {
  getValue(): string {
    return this.options.value ?? '';
  }

  onInput(value: string) {
    this.options.value = value;
    super.onInput(value);
  }

  protected pickerProps() {
    return {
      canAdd: true,
      canRemove: true,
      canCreateNew: true,
      dataType: 'advanced_query',
    } as const;
  }
}
