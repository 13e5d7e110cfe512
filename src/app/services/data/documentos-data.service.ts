import { inject, Injectable } from '@angular/core';
import type { Documentos } from '../../models/document';
import { ApexService } from '../org/apex.service';
import { LoadingService, untilEnd } from '../screen/loading.service';
import { Stores } from '../screen/stores';

interface CataloguePage {
  response: { continueResponse: boolean; lastRecordId: string };
  infoImage?: Documentos[] | null;
}

/** Catalogue of documents. Folders are downloaded when a screen needs them. */
@Injectable({ providedIn: 'root' })
export class DocumentosDataService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly stores = inject(Stores);
  private documentos: Documentos[] = [];
  /**
   * Folders that were downloaded completely, except empty ones. Each is identified by its level and name,
   * such as "0 info".
   */
  private readonly completeFolders = new Set<string>();
  /**
   * Folders whose latest download failed, even if the org has sent some of their documents. Identified in the
   * same way as complete folders.
   */
  private readonly failedFolders = new Set<string>();

  constructor() {
    this.stores.register(this);
  }

  clear(): void {
    this.documentos = [];
    this.completeFolders.clear();
    this.failedFolders.clear();
  }

  /** Whether all documents of the folder were downloaded, so that it can be shown without asking the org. */
  isComplete(level: number, parent: string): boolean {
    return this.completeFolders.has(keyOf(level, parent));
  }

  /** Whether the latest download of the folder failed, even if the org has sent some of its documents. */
  hasFailed(level: number, parent: string): boolean {
    return this.failedFolders.has(keyOf(level, parent));
  }

  /**
   * Downloads a folder, in several pages if it is long. Returns the whole catalogue, or an empty list if the
   * first page fails. If a later page fails, keeps the documents received so far, unless the catalogue
   * already has more documents of the folder.
   */
  async getImagenes(level: number, parent: string): Promise<Documentos[]> {
    const download = async () => {
      const nodes: Documentos[] = [];
      let page: CataloguePage | undefined;
      do {
        page = await this.dameMasImagenes(level, parent, page?.response.lastRecordId);
        nodes.push(...(page?.infoImage ?? []));
      } while (page?.infoImage && page.response.continueResponse);
      if (page) this.failedFolders.delete(keyOf(level, parent));
      else this.failedFolders.add(keyOf(level, parent));
      if (!page && !nodes.length) return [];

      const storedDocuments = this.getDocumentosPorNivelPadre(level, parent);
      if (page || nodes.length > storedDocuments.length)
        this.documentos = [
          ...this.documentos.filter((doc) => !storedDocuments.includes(doc)),
          ...nodes,
        ];
      if (page && nodes.length) this.completeFolders.add(keyOf(level, parent));
      return this.documentos;
    };
    return (
      (await this.loading.whileReading('Descargando documentación...', download, untilEnd)) ?? []
    );
  }

  getDocumentos(): Documentos[] {
    return this.documentos;
  }

  getDocumentosPorNivelPadre(nivel: number, padre: string): Documentos[] {
    return this.documentos.filter((doc) => doc.level === nivel && doc.parent === padre);
  }

  /**
   * Returns the contents of a folder. In the folder of the cooling systems, returns only subfolders and the
   * document "Ordenes Comerciales".
   */
  getDocumentosPorPadre({ name }: Documentos): Documentos[] {
    return this.documentos.filter(
      (doc) =>
        doc.parent === name &&
        (name !== 'Sistemas de frio' || !doc.isLeaf || doc.name === 'Ordenes Comerciales'),
    );
  }

  getDocumentoPorNombreYNivel(nombre: string, level: number): Documentos | undefined {
    return this.documentos.find((doc) => doc.name === nombre && doc.level === level);
  }

  getDocumentoPorNombreYPadre(nombre: string, padre: string): Documentos | undefined {
    return this.documentos.find((doc) => doc.name === nombre && doc.parent === padre);
  }

  /**
   * Fetches the next page of a folder: the documents after the one with the ID `lastRecordId` or, without
   * this ID, the first page. Returns undefined if the request fails.
   */
  private async dameMasImagenes(
    level: number,
    parent: string,
    lastRecordId?: string,
  ): Promise<CataloguePage | undefined> {
    const last = lastRecordId ? `&lastId=${encodeURIComponent(lastRecordId)}` : '';
    const page = await this.apex.get<CataloguePage>(
      `getImagenesAppTessaro?parent=${encodeURIComponent(parent)}&level=${level}${last}`,
      { task: 'obtener las imagenes de documentación' },
    );
    // The org may send the level of a document as a text.
    for (const node of page?.infoImage ?? []) node.level = Number(node.level);
    return page;
  }
}

const keyOf = (level: number, parent: string) => `${level} ${parent}`;
