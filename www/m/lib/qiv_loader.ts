import { loadQivClassic } from './classic';

/** The door to the classic screens, under the id by which the server's scripts ask for it. */
export default { loadQivClassic };
