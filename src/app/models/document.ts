/** A folder or document of the catalogue. */
export interface Documentos {
  /** Where a document opens. */
  url: string;
  /** The tile, a JPEG as Base64. */
  picture: string;
  /** A document, not a folder. */
  isLeaf: boolean;
  name: string;
  /** Name of the folder around it; "info" or "reporting" at the top of these two sections. */
  parent: string;
  level: number;
  extension: string;
}
