import App from '@/app';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import Documents from './documents.coll';

export default class CapitalizedDocuments extends Documents<CapitalizedDocument> {
  static model = CapitalizedDocument;

  path() {
    const { httpFetchMethod, nlyzModule } = this.options;
    const path = httpFetchMethod === 'POST' ? '/get-capitalized-documents' : CapitalizedDocument.path;
    return nlyzModule ? `${path}-analyse` : path;
  }
}

App.setCollections({ CapitalizedDocuments });
