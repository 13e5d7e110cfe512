/** A folder or document of the catalogue. */
export interface Documentos {
  /** Address of the document. */
  url: string;
  /** Picture of the tile: a JPEG file in Base64. */
  picture: string;
  /** Whether the entry is a document. Otherwise, it is a folder. */
  isLeaf: boolean;
  name: string;
  /**
   * Name of the parent folder. At the top level, it is the section of the catalogue: "info" or "reporting".
   */
  parent: string;
  level: number;
  extension: string;
}
