import { computed, shallowRef, watch } from 'vue'
import type { CacheItem } from '@/domain/files/cacheItems'
import { cacheCategories, type CacheCategory } from '@/domain/files/cacheOverview'
import { toggled } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import { previewImages, showModal, showToast, withLoading } from '@/platform/feedback'
import { onHide, onShow } from '@/platform/pages'
import { clearFileCache, deleteFileCacheItems, openFile } from '@/utils/fileCache'
import { clearImageCache, deleteImageCacheItems } from '@/utils/imageCache'
import { useCacheLists } from './useCacheLists'

type RemovalTexts = Record<'title' | 'content' | 'mask' | 'done' | 'failed', string>

export function useCacheManager() {
  const lists = useCacheLists()
  const { overview, activeCategory, items, refresh } = lists
  const category = computed(() => {
    const { label, emptyText } = cacheCategories[activeCategory.value]
    return { label: label(), emptyText: emptyText(), size: overview.value[activeCategory.value].size }
  })
  const previewVideoItem = shallowRef<CacheItem>()
  const selectedIds = shallowRef<string[]>([])
  const isAllSelected = computed(
    () => items.value.length > 0 && selectedIds.value.length === items.value.length,
  )

  // Also empties the selection on a change of category.
  watch(items, (listed) => {
    const listedIds = new Set(listed.map(({ id }) => id))
    selectedIds.value = selectedIds.value.filter((id) => listedIds.has(id))
  })
  onShow(refresh)
  onHide(() => (previewVideoItem.value = undefined))

  async function confirmRemoval(
    { title, content, mask, done, failed }: RemovalTexts,
    remove: () => Promise<void>,
  ) {
    if (!(await showModal({ title, content, confirmColor: 'var(--color-danger)' }))) return
    try {
      await withLoading(mask, remove)
    } catch (error) {
      console.warn('[cache] removal failed', error)
      return showToast(failed)
    }
    selectedIds.value = []
    await refresh()
    showToast(done, { icon: 'success' })
  }

  const deleteIds = (ids: string[]) =>
    activeCategory.value === 'image' ? deleteImageCacheItems(ids) : deleteFileCacheItems(ids)

  function deleteItem({ id, displayName }: CacheItem) {
    const content = fillIn(tr('确认删除“{name}”吗？'), { name: displayName })
    const outcome = { mask: tr('删除中'), done: tr('删除成功'), failed: tr('删除失败') }
    return confirmRemoval({ title: tr('删除缓存'), content, ...outcome }, () => deleteIds([id]))
  }

  function deleteSelected() {
    const ids = selectedIds.value
    if (ids.length === 0) return showToast(tr('请先选择要删除的缓存'))
    const content = tr('确认删除已选中的 ') + ids.length + tr(' 项缓存吗？')
    const outcome = { mask: tr('删除中'), done: tr('批量删除成功'), failed: tr('批量删除失败') }
    return confirmRemoval({ title: tr('批量删除'), content, ...outcome }, () => deleteIds(ids))
  }

  function clearCategory() {
    if (!category.value.size) return showToast(tr('当前分类暂无缓存'))
    const kind = activeCategory.value
    const content = fillIn(tr('确认清空当前{label}吗？'), { label: category.value.label })
    const outcome = { mask: tr('清理中'), done: tr('清理成功'), failed: tr('清理失败') }
    const clear = () => (kind === 'image' ? clearImageCache(kind) : clearFileCache(kind))
    return confirmRemoval({ title: tr('清空分类'), content, ...outcome }, clear)
  }

  const previews: Record<CacheCategory, (item: CacheItem) => unknown> = {
    image(item) {
      const paths = items.value.map(({ localPath }) => localPath).filter(Boolean)
      if (paths.length === 0) return showToast(tr('图片预览不可用'))
      return previewImages(paths, Math.max(0, paths.indexOf(item.localPath)))
    },
    video(item) {
      if (item.localPath) previewVideoItem.value = item
      else showToast(tr('视频预览不可用'))
    },
    file: (item) => openFile(item.localPath, item.fileType),
  }

  return {
    ...lists,
    category,
    previewVideoItem,
    selectedIds,
    isAllSelected,
    toggle: ({ id }: CacheItem) => (selectedIds.value = toggled(selectedIds.value, id)),
    toggleAll: () => (selectedIds.value = isAllSelected.value ? [] : items.value.map(({ id }) => id)),
    deleteItem,
    deleteSelected,
    clearCategory,
    previewItem: (item: CacheItem) => previews[activeCategory.value](item),
  }
}
