/** A folder or document of the catalogue. */
export interface Documentos {
  /** Address of the document. */
  url: string;
  /** Picture of the tile: a JPEG file in Base64. */
  picture: string;
  /** Whether this is a document. Otherwise, it is a folder. */
  isLeaf: boolean;
  name: string;
  /** Name of the parent folder, or "info" or "reporting" at the top level of these two sections. */
  parent: string;
  level: number;
  extension: string;
}
